#include "common/comm/RestClient.h"

#include "common/comm/BackendTest.h"
#include "engine/data/Gzip.h"
#include "foundation/Query.h"

namespace common {

namespace {

using enum RequestEnd;

class RestClientTest : public BackendTest {
protected:
    RequestSignature Request(std::string command)
    {
        return {.Command = std::move(command), .OnResponse = [this](const Response& response) {
                    ends.push_back(response.end);
                    answers += (response.Succeeded() ? "yes " : "no ") + response.reply.Write() + " ";
                    EXPECT_EQ(response.isReported, !told.empty());
                }};
    }

    void WaitForEnd()
    {
        WaitUntil([this] { return !ends.empty(); });
        ASSERT_EQ(ends.size(), 1u);
    }
    // When this returns, the client has seen the failure and has retried or given up.
    std::string AnswerFailure(const std::string& response = Http("", "503 Busy"))
    {
        const std::string seen = server.AnswerHttp(response);
        WaitUntil([this] { return !ends.empty() || server.HasCaller(0); });
        return seen;
    }

    RestClient client{Deployment::Current().mainBackend};
    std::string answers;
    std::vector<RequestEnd> ends;
};

TEST_F(RestClientTest, SignsWhatItSends)
{
    engine::Clock::SetWall(1'750'000'000'123);
    client.SendRequest(Request("login"));
    std::string seen = server.AnswerHttp(Http(R"({"login":{"sts":"S"}})"));
    EXPECT_TRUE(seen.starts_with("POST /api/login HTTP/1.1\r\n")) << seen;
    EXPECT_TRUE(seen.ends_with("\r\n\r\n{}"));
    EXPECT_TRUE(Has(seen, "Content-Type: application/json") && Has(seen, "Cache-Control: no-cache") &&
                Has(seen, "Accept-Encoding: gzip"));
    for (const char* header : {"Auth-Token", "Cookie", "utp", "Digest", "Retry"})
        EXPECT_EQ(seen.find(header), seen.npos) << header;

    RequestSignature request = Request("getQuests");
    request.CommandPrefix = "quests";
    request.RequestData.Set("uId", 7);
    request.SignRequest = true;
    client.SetLogin_token("t1");
    client.SendRequest(request);
    client.SetLogin_token("t2"); // too late
    seen = server.AnswerHttp(Http(""));
    EXPECT_TRUE(seen.starts_with("POST /api/quests/getQuests HTTP/1.1\r\n")) << seen;
    EXPECT_TRUE(seen.ends_with("\r\n\r\n{\"uId\":7}"));
    EXPECT_TRUE(Has(seen, "Auth-Token: t1") && Has(seen, "Cookie: lt=t1"));
    EXPECT_TRUE(Has(seen, "utp: 1750000000123") && Has(seen, "Digest: Je42ZXbx5RF6a1bVza/3RZnooJE=")) << seen;
}

TEST_F(RestClientTest, TheMakersCanMoveABackend)
{
    Load(Json::Object({{"BackendUrl", server.Address("/moved")}}));
    client.SendRequest(Request("go"));
    EXPECT_TRUE(server.AnswerHttp(Http("")).starts_with("POST /moved/go HTTP"));
}

TEST_F(RestClientTest, TriesAgainWithAFreshSignature)
{
    RequestSignature request = Request("claimBonus");
    request.SignRequest = true;
    client.SendRequest(request);
    std::set<std::string> signatures;
    for (int attempt = 0; attempt < 3; attempt++) {
        std::string seen;
        if (attempt < 2)
            seen = AnswerFailure();
        else
            seen = server.AnswerHttp(Http(R"({"claimBonus":{"sts":"S"}})"));
        EXPECT_EQ(Has(seen, "Retry: 1"), attempt > 0);
        EXPECT_TRUE(
            seen.starts_with(attempt > 0 ? "POST /api/claimBonus?retry=1 " : "POST /api/claimBonus "));
        signatures.insert(seen.substr(seen.find("Digest"), 36));
    }
    WaitForEnd();
    EXPECT_EQ(signatures.size(), 3u);
    EXPECT_EQ(ends.front(), Succeeded);
    EXPECT_EQ(answers, "yes {\"sts\":\"S\"} ");
    EXPECT_TRUE(Logged("Retrying request. Attempt 2 of 3"));
    EXPECT_EQ(told, "");
}

TEST_F(RestClientTest, EveryRequestEndsOnce)
{
    const std::string packed = engine::data::Gzip(R"({"go":{"sts":"S"}})");
    const struct {
        std::string response;
        RequestEnd end;
        const char* answer;
        const char* told;
    } cases[] = {
        {Http(R"({"go":{"sts":"s","a":1}})"), Succeeded, R"(yes {"sts":"s","a":1} )", ""},
        {Http(R"({"go":[{"getPiggy":{}}]})"), Succeeded, R"(yes [{"getPiggy":{}}] )", ""},
        {Http(packed, "200 OK\r\nContent-Encoding: gzip"), Succeeded, R"(yes {"sts":"S"} )", ""},
        {Http(R"({"go":{"sts":"S"}})", "200 OK\r\nContent-Encoding: gzip"), Succeeded, R"(yes {"sts":"S"} )",
         ""},
        {Http(packed), Unreadable, "", ""},
        {Http(packed.substr(0, 20), "200 OK\r\nContent-Encoding: gzip"), Unreadable, "", ""},
        {Http(R"({"go":{"sts":"F","eNr":1}})"), Refused, R"(no {"sts":"F","eNr":1} )", ""},
        {Http(R"({"go":{"sts":"F","eNr":17}})"), ServerError, "", ""},
        {Http(R"({"go":{"sts":"F","eNr":801}})"), TakenOver, "", "ConnectedFromAnotherDevice "},
        {Http(R"({"go":{"sts":"F","eNr":10101}})"), ServerError, "", ""},
        {Http(R"({"go":{"sts":"F","eNr":803}})"), ServerError, "", "banned "},
        {Http(R"({"go":{"sts":"F","eNr":5002}})"), ServerError, "", "SGD_FullMaintenance "},
        {Http(R"({"went":{"sts":"S"}})"), Unreadable, "", ""},
        {Http(R"({"go":{}})"), Unreadable, "", ""},
        {Http("<html>"), Unreadable, "", ""},
        {Http(""), Unreadable, "", ""},
        {Http("", "401 No"), TakenOver, "", "ConnectedFromAnotherDevice "},
        {Http("", "801 Elsewhere"), TakenOver, "", "ConnectedFromAnotherDevice "},
    };
    for (const auto& each : cases) {
        ends.clear();
        answers.clear();
        told.clear();
        client.SetLogin_token("t1"); // ends the state of a session that was taken over
        client.SendRequest(Request("go"));
        server.AnswerHttp(each.response);
        WaitForEnd();
        EXPECT_EQ(ends.front(), each.end) << each.response;
        if (*each.answer)
            EXPECT_EQ(answers, each.answer) << each.response;
        else
            EXPECT_TRUE(answers.starts_with("no ")) << each.response;
        EXPECT_EQ(told, each.told) << each.response;
    }
}

TEST_F(RestClientTest, TellsThePlayerOrTheCallerThatNobodyAnswers)
{
    client.ErrorIgnoreCommands = {"getAll"};
    RequestSignature request = Request("getPiggy");
    request.TryAgain = [this] { told += "again "; };
    client.SendRequest(request);
    for (int attempt = 0; attempt < 3; attempt++)
        AnswerFailure();
    WaitForEnd();
    EXPECT_EQ(ends.front(), Unreachable);
    EXPECT_EQ(std::exchange(answers, ""), "no  ");
    EXPECT_EQ(told, "TRY AGAIN ");
    notices.buttonAction();
    EXPECT_EQ(std::exchange(told, ""), "TRY AGAIN again ");

    ends.clear();
    client.SendRequest(Request("getAll"));
    for (int attempt = 0; attempt < 3; attempt++)
        AnswerFailure();
    WaitForEnd();
    EXPECT_EQ(answers, "no  ");
    EXPECT_EQ(told, "");
}

TEST_F(RestClientTest, TellsWhenGoodsMayHaveMovedWithoutAReadableAnswer)
{
    const std::string busy = Http("", "503 Busy");
    const std::string lost;
    const struct {
        const char* command;
        std::vector<std::string> answers;
        bool isUnknown;
    } cases[] = {
        {"claim", {lost, busy, busy}, true},
        {"claim", {Http("", "502 Bad gateway"), busy, busy}, true},
        {"claim", {Http("", "504 Gateway time-out"), Http(R"({"claim":{"sts":"F","eNr":4}})")}, true},
        {"claim", {Http("<html>")}, true},
        {"claim", {Http(R"({"claim":{"sts":"?","coins":5}})")}, true},
        {"claim", {Http(R"({"claim":{"sts":"S","coins":"many"}})")}, true},
        {"claim", {busy, busy, busy}, false},
        {"claim", {Http(R"({"claim":{"sts":"F","eNr":4}})")}, false},
        {"claim", {lost, Http(R"({"claim":{"sts":"S","coins":5}})")}, false},
        {"getCoins", {lost, busy, busy}, false},
        {"getCoins", {Http("<html>"), Http("<html>"), Http("<html>")}, false},
    };
    for (const auto& each : cases) {
        std::string unknown;
        const engine::Owner listener;
        RequestSignature::OutcomeUnknown.Add(&listener,
                                             [&](const std::string& command) { unknown = command; });
        bool hasEnded = false;
        const Query<int> query{{.Command = each.command},
                               [](const Json& reply) { return reply.Need<int>("coins"); }};
        client.SendRequest(query.Then(&owner, [&](const std::optional<int>&) { hasEnded = true; }));
        for (const std::string& answer : each.answers) {
            server.AnswerHttp(answer);
            WaitUntil([&] { return hasEnded || server.HasCaller(0); });
        }
        EXPECT_TRUE(hasEnded);
        EXPECT_EQ(unknown, each.isUnknown ? each.command : "") << each.answers.front();
    }
}

TEST_F(RestClientTest, AsksNothingMoreInASessionThatWasTakenOver)
{
    client.SessionFreeCommands = {"login"};
    client.SetLogin_token("t1");
    client.SendRequest(Request("getContests"));
    server.AnswerHttp(Http(R"({"getContests":{"sts":"F","eNr":801}})"));
    WaitForEnd();
    EXPECT_EQ(told, "ConnectedFromAnotherDevice ");
    client.SendRequest(Request("getContests"));
    WaitUntil([this] { return ends.size() == 2; });
    EXPECT_EQ(ends.back(), TakenOver);
    EXPECT_EQ(told, "ConnectedFromAnotherDevice ");

    for (const char* command : {"login", "getContests"}) {
        client.SendRequest(Request(command));
        EXPECT_TRUE(server.AnswerHttp(Http("", "401 No")).starts_with(std::string("POST /api/") + command));
        client.SetLogin_token("t2");
    }
}

TEST_F(RestClientTest, CallbacksRunUnlessTheirOwnerIsGoneOrSilenceWasAskedFor)
{
    for (const auto& [error, expected] : {std::pair{17, "then unless "}, {803, "then "}}) {
        std::string heard;
        const auto note = [&](const char* name) {
            return [&heard, name](bool success, const Json&) { heard += success ? "success " : name; };
        };
        const RequestSignature request{.Command = "go"};
        auto gone = std::make_unique<engine::Owner>();
        const RequestSignature requests[] = {request.Then(gone.get(), note("gone ")),
                                             request.Then(&owner, note("then ")),
                                             request.ThenUnlessReported(&owner, note("unless "))};
        gone.reset();
        for (RequestSignature each : requests) {
            bool ended = false;
            each.OnResponse = [&, respond = each.OnResponse](const Response& response) {
                respond(response);
                ended = true;
            };
            client.SendRequest(each);
            server.AnswerHttp(Http(R"({"go":{"sts":"F","eNr":)" + std::to_string(error) + "}}"));
            WaitUntil([&] { return ended; });
        }
        EXPECT_EQ(heard, expected);
    }
}

TEST_F(RestClientTest, EndsWhateverGoesWrongOnThisSide)
{
    RequestSignature request = Request("go");
    request.OnResponse = [](const Response&) { throw engine::Error("no such view"); };
    client.SendRequest(request);
    server.AnswerHttp(Http(R"({"go":{"sts":"S"}})"));
    WaitUntil([this] { return Logged("no such view"); });

    ends.clear();
    notices.fails = true;
    client.SendRequest(Request("go"));
    server.AnswerHttp(Http(R"({"go":{"sts":"F","eNr":803}})"));
    WaitForEnd();

    notices.fails = false;
    ends.clear();
    client.SetLogin_token("a\r\nb"); // no header may hold it
    client.SendRequest(Request("go"));
    EXPECT_TRUE(ends.empty());
    WaitForEnd();
    EXPECT_EQ(ends.front(), Unreachable);
}

TEST_F(RestClientTest, LogsNoSecrets)
{
    client.SetLogin_token("secret0");
    for (const char* reply : {R"({"login":{"sts":"S","plr":{"lTn":"secret1"},"bDa":[{"bTn" : "sec\"ret"}]}})",
                              R"({"login":{"sts":"S","plr":{"dId":"secret2","lTn":"secr)"}) {
        ends.clear();
        client.SendRequest(Request("login"));
        server.AnswerHttp(Http(reply));
        WaitForEnd();
    }
    EXPECT_TRUE(Logged(R"("plr":{"lTn":"***"})"));
    EXPECT_TRUE(Logged("Cannot parse response"));
    EXPECT_FALSE(Logged("secr") || Logged("ret\"")) << testing::PrintToString(console);
}

}

}
