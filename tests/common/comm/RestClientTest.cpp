/*
 * Drives a RestClient against a loopback server whose answers each test writes by hand. A test
 * sends a request, takes the connection with AnswerHttp or Accept, and then waits until a callback
 * has run, the player has been told something or the client has connected again. The fixture
 * gathers the ends and replies of its requests, and m_told holds the notices, so outcome, reply
 * and notice can be compared. A retry arrives as a new connection, so a test must wait for it or
 * for an end before its next step.
 */
#include "common/comm/RestClient.h"

#include "common/comm/BackendTest.h"
#include "engine/data/Gzip.h"
#include "foundation/GoodsWatch.h"
#include "foundation/Query.h"
#include "foundation/SignIn.h"

namespace common {

namespace {

using enum RequestEnd;

class RestClientTest : public BackendTest {
protected:
    // Makes a request whose callback notes its end in the fixture. Each end adds "yes " or "no ",
    // the reply and a space to m_answers, so several ends read as one string and an end without a
    // reply leaves "no" and two spaces.
    RequestSignature Request(std::string command)
    {
        return {.command = std::move(command), .onResponse = [this](const Response& response) {
                    m_ends.push_back(response.end);
                    m_answers += (response.Succeeded() ? "yes " : "no ") + response.reply.Write() + " ";
                    // isReported has to agree with m_told at the moment the callback runs, so text
                    // left over from an earlier step would make this check demand a report.
                    EXPECT_EQ(response.isReported, !m_told.empty());
                }};
    }

    // Also proves that the request has ended just once so far. A test that expects more ends has
    // to clear m_ends first or do its own waiting.
    void WaitForEnd()
    {
        WaitUntil([this] { return !m_ends.empty(); });
        ASSERT_EQ(m_ends.size(), 1u);
    }
    // When this returns, the client has seen the failure and has retried or given up.
    std::string AnswerFailure(const std::string& response = Http("", "503 Busy"))
    {
        const std::string seen = m_server.AnswerHttp(response);
        // A prompt to the player meets neither condition, so tests that lead to one wait for
        // m_told instead.
        WaitUntil([this] { return !m_ends.empty() || m_server.HasCaller(0); });
        return seen;
    }

    // The base fixture is constructed before this member, so the deployment is read only after
    // BackendTest's constructor has run.
    RestClient m_client{Deployment::Current().mainBackend};
    std::string m_answers;
    std::vector<RequestEnd> m_ends;
};

TEST_F(RestClientTest, SignsWhatItSends)
{
    // The fixed wall clock, in milliseconds, is what makes the utp header and the Digest below
    // predictable.
    engine::Clock::SetWall(1'750'000'000'123);
    m_client.SendRequest(Request("login"));
    std::string seen = m_server.AnswerHttp(Http(R"({"login":{"sts":"S"}})"));
    EXPECT_TRUE(seen.starts_with("POST /api/login HTTP/1.1\r\n")) << seen;
    EXPECT_TRUE(seen.ends_with("\r\n\r\n{}"));
    EXPECT_TRUE(Has(seen, "Content-Type: application/json") && Has(seen, "Cache-Control: no-cache") &&
                Has(seen, "Accept-Encoding: gzip"));
    // None of these belongs to a first, unsigned attempt before a login: Auth-Token and Cookie
    // need a login token, utp and Digest need signRequest, and Retry needs a failed attempt.
    for (const char* header : {"Auth-Token", "Cookie", "utp", "Digest", "Retry"})
        EXPECT_EQ(seen.find(header), seen.npos) << header;

    RequestSignature request = Request("getQuests");
    request.commandPrefix = "quests";
    request.requestData.Set("uId", 7);
    request.signRequest = true;
    m_client.SetLoginToken("t1");
    m_client.SendRequest(request);
    // The request must go out with the token that was set when SendRequest was called, though the
    // server takes the connection only after this line.
    m_client.SetLoginToken("t2"); // too late
    seen = m_server.AnswerHttp(Http(""));
    EXPECT_TRUE(seen.starts_with("POST /api/quests/getQuests HTTP/1.1\r\n")) << seen;
    EXPECT_TRUE(seen.ends_with("\r\n\r\n{\"uId\":7}"));
    EXPECT_TRUE(Has(seen, "Auth-Token: t1") && Has(seen, "Cookie: lt=t1"));
    EXPECT_TRUE(Has(seen, "utp: 1750000000123") && Has(seen, "Digest: Je42ZXbx5RF6a1bVza/3RZnooJE=")) << seen;
}

TEST_F(RestClientTest, TheMakersCanMoveABackend)
{
    // The client already exists when this setting is loaded, so it can't keep the address from its
    // construction. The new address replaces the whole base, "/api" included.
    Load(Json::Object({{"BackendUrl", m_server.Address("/moved")}}));
    m_client.SendRequest(Request("go"));
    EXPECT_TRUE(m_server.AnswerHttp(Http("")).starts_with("POST /moved/go HTTP"));
}

TEST_F(RestClientTest, TriesAgainWithAFreshSignature)
{
    RequestSignature request = Request("claimBonus");
    request.signRequest = true;
    m_client.SendRequest(request);
    std::set<std::string> signatures;
    // Attempts 0 and 1 fail and bring a new connection each, and attempt 2 is answered. From the
    // second attempt on, both the Retry header and the retry=1 in the path have to be there.
    for (int attempt = 0; attempt < 3; attempt++) {
        std::string seen;
        if (attempt < 2)
            seen = AnswerFailure();
        else
            seen = m_server.AnswerHttp(Http(R"({"claimBonus":{"sts":"S"}})"));
        EXPECT_EQ(Has(seen, "Retry: 1"), attempt > 0);
        EXPECT_TRUE(
            seen.starts_with(attempt > 0 ? "POST /api/claimBonus?retry=1 " : "POST /api/claimBonus "));
        // The 36 characters are "Digest: " with 8 and the Base64 text of a 20-byte hash with 28.
        // Three different entries in the set prove that no attempt has reused a signature.
        signatures.insert(seen.substr(seen.find("Digest"), 36));
    }
    WaitForEnd();
    EXPECT_EQ(signatures.size(), 3u);
    EXPECT_EQ(m_ends.front(), Succeeded);
    EXPECT_EQ(m_answers, "yes {\"sts\":\"S\"} ");
    EXPECT_TRUE(Logged("Attempt 2 of 3"));
    // Retries that lead to an answer in the end are kept from the player.
    EXPECT_EQ(m_told, "");
}

TEST_F(RestClientTest, AsksAgainAfterTheAnswerToAClaimButNotBeforeItsRepetition)
{
    // Sends a question and returns its connection unanswered, so that the test decides which of
    // several answers arrives first.
    const auto ask = [this] {
        m_client.SendRequest(Request("getCoins"));
        engine::net::LoopbackPeer question = m_server.Accept();
        question.ReadHttpRequest();
        return question;
    };
    const auto coins = [](const char* number) {
        return Http(R"({"getCoins":{"sts":"S","coins":)" + std::string(number) + "}}");
    };
    bool isClaimed = false;
    engine::net::LoopbackPeer early = ask();
    m_client.SendRequest(RequestSignature{.command = "claim"}.Then(
        &m_owner, [&](bool success, const Json&) { isClaimed = success; }));
    // The first attempt of the claim fails, and its repetition is accepted but left open, so the
    // claim is still under way in the following steps.
    m_server.AnswerHttp(Http("", "503 Busy"));
    WaitUntil([this] { return m_server.HasCaller(0); });
    engine::net::LoopbackPeer claim = m_server.Accept();
    // The repetition of the claim has no answer yet, so this reply is taken as it is and the
    // question ends with 1 coin.
    early.Write(coins("1"));
    WaitForEnd();

    engine::net::LoopbackPeer late = ask();
    claim.Write(Http(R"({"claim":{"sts":"S"}})"));
    WaitUntil([&] { return isClaimed; });
    // The claim was answered while this question was out, so its 2 coins may be from before the
    // claim. The client drops the reply and asks again, and the caller hears only of the 3 coins.
    late.Write(coins("2"));
    WaitUntil([this] { return m_server.HasCaller(0); });
    m_server.AnswerHttp(coins("3"));
    WaitUntil([this] { return m_ends.size() == 2; });
    EXPECT_EQ(m_answers, R"(yes {"sts":"S","coins":1} yes {"sts":"S","coins":3} )");
}

TEST_F(RestClientTest, AQuestionIsAskedAgainForThePlayerWhoSentItAndForNobodyElse)
{
    const std::string refused = Http(R"({"getAll":{"sts":"F","eNr":1}})");
    foundation::SignIn::Begin(5);
    m_client.SendRequest(Request("getAll"));
    engine::net::LoopbackPeer first = m_server.Accept();
    first.ReadHttpRequest();
    // The same player signs in again while the question is out, so the refusal belongs to the old
    // session. It must lead to a new attempt and not to an end.
    foundation::SignIn::Begin(5); // and the server has refused the old session
    first.Write(refused);
    WaitUntil([this] { return m_server.HasCaller(0); });
    EXPECT_TRUE(m_ends.empty());

    engine::net::LoopbackPeer second = m_server.Accept();
    second.ReadHttpRequest();
    // Now another player has signed in. The answer is of no use to them, so the question ends as
    // Overtaken and isn't repeated.
    foundation::SignIn::Begin(6);
    // With text in m_told the callback requires isReported to be true for this end, and the
    // comparison at the end shows that no notice was added.
    m_told = "quiet";
    second.Write(refused);
    WaitForEnd();
    EXPECT_EQ(m_ends.front(), Overtaken);
    // With a time above zero HasCaller gives the client a chance to connect, so false means that
    // it has stayed silent.
    EXPECT_FALSE(m_server.HasCaller(50));
    EXPECT_EQ(m_told, "quiet");
}

TEST_F(RestClientTest, AClaimThatIsUnderWayIsNotSentAgainAndAnswersWhoAskedLast)
{
    std::string ends;
    // The lambda is held in a std::function because it calls itself by name, from inside a
    // callback.
    const std::function<void(char)> claim = [&](char name) {
        m_client.SendRequest({.command = "claim", .onResponse = [&, name](const Response& response) {
                                  ends += {name, response.Succeeded() ? '+' : '-'};
                                  // This runs while the answer to the first claim is still being
                                  // handed out. The new claim must get a request of its own and
                                  // not join the one that has just been answered.
                                  if (name == 'b')
                                      claim('c');
                              }});
    };
    claim('a');
    claim('b');
    m_server.AnswerHttp(Http(R"({"claim":{"sts":"S"}})"));
    // Each end adds two characters, so four of them are the ends of a and b.
    WaitUntil([&ends] { return ends.size() == 4; });
    m_server.AnswerHttp(Http(R"({"claim":{"sts":"S"}})"));
    WaitUntil([&ends] { return ends.size() == 6; });
    // Both a and b share one request: b asked last and gets the success, and a ends as failed.
    // Then c is sent by itself and succeeds.
    EXPECT_EQ(ends, "b+a-c+");
}

// The servers keep whatever arrives last.
TEST_F(RestClientTest, OfSeveralChoicesTheLastOneArrivesLastAndOnlyThatOneIsRepeated)
{
    // Each choice is the same command with another name, marked by ThatStoresChoice, which is what
    // makes the client send them one after the other.
    const auto choose = [this](const char* name) {
        const auto ended = [this](const Response& response) { m_ends.push_back(response.end); };
        const RequestSignature request{
            .command = "setName", .requestData = Json::Object({{"name", name}}), .onResponse = ended};
        m_client.SendRequest(request.ThatStoresChoice());
    };
    choose("Ann");
    engine::net::LoopbackPeer first = m_server.Accept();
    first.ReadHttpRequest();
    choose("Bea");
    choose("Cleo");
    // While Ann is under way, Bea and Cleo have to wait, because two open connections could reach
    // the server in either order.
    EXPECT_FALSE(m_server.HasCaller(50));
    // The failure would normally repeat Ann. As newer choices are waiting, the next connection
    // carries Cleo, and Bea is never sent.
    first.Write(Http("", "503 Busy"));
    WaitUntil([this] { return m_server.HasCaller(0); });
    EXPECT_EQ(BodyOf(m_server.AnswerHttp(Http(R"({"setName":{"sts":"S"}})"))), R"({"name":"Cleo"})");
    WaitUntil([this] { return m_ends.size() == 3; });
    // The two choices that were replaced end first, and each caller hears of it, so nobody is left
    // waiting.
    EXPECT_EQ(std::exchange(m_ends, {}), (std::vector{Overtaken, Overtaken, Succeeded}));

    choose("Dora");
    for (int attempt = 0; attempt < 3; ++attempt) {
        m_server.AnswerHttp(Http("", "503 Busy"));
        // The first two failures bring a new connection, and the third brings the prompt, which
        // leaves Dora open until the player presses the button.
        WaitUntil([this] { return !m_told.empty() || m_server.HasCaller(0); });
    }
    EXPECT_EQ(std::exchange(m_told, ""), "Try again ");
    choose("Eve");
    m_server.AnswerHttp(Http(R"({"setName":{"sts":"S"}})"));
    WaitForEnd();
    // Eve has been stored by now, so pressing the button of the old prompt must not send Dora
    // after her. Dora ends as Overtaken at once, without a connection.
    m_notices.buttonAction();
    EXPECT_EQ(m_ends, (std::vector{Succeeded, Overtaken}));
    EXPECT_FALSE(m_server.HasCaller(50));
}

TEST_F(RestClientTest, EveryRequestEndsOnce)
{
    const std::string packed = engine::data::Gzip(R"({"go":{"sts":"S"}})");
    // 5 << 20 letters are 5 MiB that pack into very little. The client must stop at such a size
    // and end the request as Unreadable.
    const std::string bomb =
        engine::data::Gzip(R"({"go":{"sts":"S","a":")" + std::string(5 << 20, 'a') + R"("}})");
    // An empty answer means that only the failure is checked and not the reply. The rows also fix
    // that sts may be "s" or "S", that a list without sts is a success, that plain JSON is read
    // even when it is labelled gzip, that packed bytes without the label aren't, and that error
    // 801, HTTP 401 and HTTP 801 lead to the same end.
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
        {Http(bomb, "200 OK\r\nContent-Encoding: gzip"), Unreadable, "", ""},
        {Http(packed.substr(0, 20), "200 OK\r\nContent-Encoding: gzip"), Unreadable, "", ""},
        {Http(R"({"go":{"sts":"F","eNr":1}})"), Refused, R"(no {"sts":"F","eNr":1} )", ""},
        {Http(R"({"go":{"sts":"F","eNr":17}})"), ServerError, "", ""},
        {Http(R"({"go":{"sts":"F","eNr":801}})"), TakenOver, "", "ConnectedFromAnotherDevice "},
        {Http(R"({"go":{"sts":"F","eNr":10101}})"), ServerError, "", ""},
        {Http(R"({"go":{"sts":"F","eNr":803}})"), ServerError, "", ""},
        {Http(R"({"go":{"sts":"F","eNr":5002}})"), ServerError, "", ""},
        {Http(R"({"went":{"sts":"S"}})"), Unreadable, "", ""},
        {Http(R"({"go":{}})"), Unreadable, "", ""},
        {Http("busy"), Unreadable, "", ""},
        {Http(""), Unreadable, "", ""},
        {Http("", "401 No"), TakenOver, "", "ConnectedFromAnotherDevice "},
        {Http("", "801 Elsewhere"), TakenOver, "", "ConnectedFromAnotherDevice "},
    };
    for (const auto& each : cases) {
        m_ends.clear();
        m_answers.clear();
        m_told.clear();
        m_client.SetLoginToken("t1"); // ends the state of a session that was taken over
        m_client.SendRequest(Request("go"));
        // A readable answer ends this after one pass, while an unreadable one is served again for
        // each attempt until the client gives up.
        while (m_ends.empty())
            AnswerFailure(each.response); // What can't be read is asked for again.
        EXPECT_EQ(m_ends.front(), each.end) << each.response;
        if (*each.answer)
            EXPECT_EQ(m_answers, each.answer) << each.response;
        else
            EXPECT_TRUE(m_answers.starts_with("no ")) << each.response;
        EXPECT_EQ(m_told, each.told) << each.response;
    }
}

TEST_F(RestClientTest, ThePlayerSendsAFailedRequestAgainOrTheCallerHearsOfIt)
{
    // Lets one whole round of three attempts fail. After the first two it waits for the next
    // connection and after the third for a notice, since no further connection comes by itself.
    const auto fail = [this] {
        std::string seen;
        for (int attempt = 0; attempt < 3; attempt++) {
            seen = m_server.AnswerHttp(Http("", "503 Busy"));
            WaitUntil([&] { return attempt == 2 ? !m_told.empty() : m_server.HasCaller(0); });
        }
        EXPECT_TRUE(Has(seen, "Retry: 1"));
    };
    for (const bool isAnswered : {true, false}) {
        m_client.SendRequest(Request("claim"));
        fail();
        // While the prompt is open, the request counts as unfinished and its caller has heard
        // nothing.
        EXPECT_TRUE(m_ends.empty());
        EXPECT_EQ(std::exchange(m_told, ""), "Try again ");
        // The button starts a second round. If it is answered, the caller sees a plain success. If
        // it fails as well, the player gets a notice with "OK" in place of another offer, and the
        // request ends as Unreachable.
        m_notices.buttonAction();
        if (isAnswered)
            EXPECT_TRUE(Has(m_server.AnswerHttp(Http(R"({"claim":{"sts":"S"}})")), "Retry: 1"));
        else
            fail();
        WaitForEnd();
        EXPECT_EQ(m_ends.front(), isAnswered ? Succeeded : Unreachable);
        EXPECT_EQ(std::exchange(m_told, ""), isAnswered ? "" : "OK ");
        EXPECT_EQ(std::exchange(m_answers, ""), isAnswered ? "yes {\"sts\":\"S\"} " : "no  ");
        m_ends.clear();
    }

    // The answers are lost, and the player comes back when the server no longer knows the first attempt.
    m_client.SendRequest(Request("claim"));
    for (int attempt = 0; attempt < 3; attempt++) {
        m_server.AnswerHttp("");
        WaitUntil([&] { return !m_told.empty() || m_server.HasCaller(0); });
    }
    // So much time has passed that a repetition could count as a new claim. The button then ends
    // the request and sends nothing.
    engine::Clock::PassReal(100);
    m_told.clear();
    m_notices.buttonAction();
    WaitForEnd();
    EXPECT_FALSE(m_server.HasCaller(50));
    m_answers.clear();

    m_ends.clear();
    // A quiet request skips the prompt and ends after its third failure, which is why
    // AnswerFailure can be used for all three.
    m_client.SendRequest(Request("getAll").ThatFailsQuietly());
    for (int attempt = 0; attempt < 3; attempt++)
        AnswerFailure();
    WaitForEnd();
    EXPECT_EQ(m_answers, "no  ");
}

// Until somebody has logged in to a hotel's network, it answers in place of the server.
TEST_F(RestClientTest, ALoginPageOfTheNetworkIsNoAnswer)
{
    // With setsDate on, the client takes the time from answers. This date is decades ahead, so a
    // clock that believed the login page would show it at once.
    const std::string date = "\r\nDate: Tue, 29 Dec 2099 18:00:00 GMT";
    const std::string page = "\n<html>Please log in";
    m_client.setsDate = true;
    // The page comes with success, with an error, as a redirect and packed. Each form has to count
    // as a failed attempt, although 200 and 404 look like words of the server.
    for (const std::string& answer :
         {Http(page, "200 OK" + date), Http(page, "404 Not Found" + date), Http("", "302 Found" + date),
          Http(engine::data::Gzip(page), "200 OK\r\nContent-Encoding: gzip" + date)}) {
        const int64_t before = engine::Clock::UnixSeconds();
        m_client.SendRequest(Request("claim"));
        for (int attempt = 0; attempt < 3; attempt++) {
            m_server.AnswerHttp(answer);
            WaitUntil([&] { return !m_told.empty() || m_server.HasCaller(0); });
        }
        EXPECT_TRUE(m_ends.empty());
        EXPECT_EQ(std::exchange(m_told, ""), "Try again ");
        // The clock may move on by the time the attempts take, but not to the date of the page.
        EXPECT_NEAR(double(engine::Clock::UnixSeconds()), double(before), 60);
        m_notices.buttonAction();
        // After the button a real answer still ends the claim, so the pages haven't settled it as
        // done or refused.
        m_server.AnswerHttp(Http(R"({"claim":{"sts":"S"}})"));
        WaitForEnd();
        EXPECT_EQ(std::exchange(m_ends, {}).front(), Succeeded);
    }
}

TEST_F(RestClientTest, TellsWhenGoodsMayHaveMovedWithoutAReadableAnswer)
{
    const std::string busy = Http("", "503 Busy");
    const std::string lost;
    const std::string paid = Http(R"({"claim":{"sts":"S","coins":5}})");
    // A 503 means that nothing was done, so three of them leave no doubt. A lost answer, a 502, a
    // 504 or an unreadable page may follow a claim that was carried out, and a later refusal can't
    // clear that up, but a readable success can. So error 4 is a plain refusal by itself and
    // doubtful after a 504. A question such as getCoins moves nothing and is never in doubt.
    const struct {
        const char* command;
        std::vector<std::string> answers;
        bool isUnknown;
    } cases[] = {
        {"claim", {lost, busy, busy}, true},
        {"claim", {Http("", "502 Bad gateway"), busy, busy}, true},
        {"claim", {Http("", "504 Gateway time-out"), Http(R"({"claim":{"sts":"F","eNr":4}})")}, true},
        {"claim", {Http("<html>"), Http("<html>"), Http("<html>")}, true},
        {"claim", {Http(R"({"claim":{"sts":"?","coins":5}})"), busy, busy}, true},
        {"claim", {Http("<html>"), paid}, false},
        {"claim", {Http(R"({"claim":{"sts":"S","coins":"many"}})")}, true},
        {"claim", {busy, busy, busy}, false},
        {"claim", {Http(R"({"claim":{"sts":"F","eNr":4}})")}, false},
        {"claim", {Http(R"({"claim":{"sts":"F","eNr":802}})")}, true},
        {"claim", {lost, paid}, false},
        {"getCoins", {lost, busy, busy}, false},
        {"getCoins", {Http("<html>"), Http("<html>"), Http("<html>")}, false},
    };
    for (const auto& each : cases) {
        std::string unknown;
        // OutcomeUnknown is static and shared by all requests, while its handler writes to a
        // string of this row, so the listener lives only as long as the row.
        const engine::Owner listener;
        RequestSignature::OutcomeUnknown.Add(&listener,
                                             [&](const std::string& command) { unknown = command; });
        const foundation::GoodsWatch goods;
        bool hasEnded = false;
        // The reader also decides the outcome: with "many" in place of a number the reply says
        // success, but the coins can't be read, so the goods count as unknown.
        const Query<int> query{{.command = each.command},
                               [](const Json& reply) { return reply.Need<int>("coins"); }};
        const auto answered = [&](const Outcome<int>& outcome) {
            hasEnded = true;
            // Doubt may show in either of two ways, and a row passes with whichever of them
            // applies.
            EXPECT_EQ(outcome.mayBeDone || outcome.WasDoneBefore(), each.isUnknown) << each.answers.front();
        };
        // Without ThatFailsQuietly the third failure would open a prompt, and hasEnded would stay
        // false.
        m_client.SendRequest(query.Then(&m_owner, answered).ThatFailsQuietly());
        for (const std::string& answer : each.answers) {
            m_server.AnswerHttp(answer);
            WaitUntil([&] { return hasEnded || m_server.HasCaller(0); });
        }
        EXPECT_TRUE(hasEnded);
        EXPECT_EQ(unknown, each.isUnknown ? each.command : "") << each.answers.front();
        const bool isPaid = each.answers.back() == paid;
        // A clear success moves goods just as an unknown outcome may. Only refusals without doubt,
        // busy servers and questions leave the watch unmoved.
        EXPECT_EQ(goods.HaveMoved(), each.isUnknown || isPaid) << each.answers.front();
    }
}

TEST_F(RestClientTest, AsksNothingMoreInASessionThatWasTakenOver)
{
    // Commands in this list may still be sent after the session was taken over, since a login is
    // the way out of that state.
    m_client.sessionFreeCommands = {"login"};
    m_client.SetLoginToken("t1");
    m_client.SendRequest(Request("getContests"));
    m_server.AnswerHttp(Http(R"({"getContests":{"sts":"F","eNr":801}})"));
    WaitForEnd();
    EXPECT_EQ(m_told, "ConnectedFromAnotherDevice ");
    m_client.SendRequest(Request("getContests"));
    // No server step stands before this wait: the second request ends without a connection, and
    // the player isn't told again.
    WaitUntil([this] { return m_ends.size() == 2; });
    EXPECT_EQ(m_ends.back(), TakenOver);
    EXPECT_EQ(m_told, "ConnectedFromAnotherDevice ");

    for (const char* command : {"login", "getContests"}) {
        m_client.SendRequest(Request(command));
        EXPECT_TRUE(m_server.AnswerHttp(Http("", "401 No")).starts_with(std::string("POST /api/") + command));
        // A new token lifts the block. Without it the 401 to login would keep getContests from
        // being sent in the next pass.
        m_client.SetLoginToken("t2");
    }
}

// A service may be closed while the game goes on, and a request may cross a login.
TEST_F(RestClientTest, OnlyALoginSpeaksForTheWholeGameAndOnlyASessionCanBeTakenOver)
{
    // Errors 803 and 5002 reach the player only as answers to login; for "go" in an earlier test
    // they are a silent ServerError. With the duringLogin token there is no session to lose yet,
    // so 801 is told for login but not for a claim or a question.
    const struct {
        const char* token;
        const char* command;
        std::string answer;
        const char* told;
    } cases[] = {
        {"t1", "login", R"({"login":{"sts":"F","eNr":803}})", "banned "},
        {"t1", "login", R"({"login":{"sts":"F","eNr":5002}})", "SGDFullMaintenance "},
        {foundation::duringLogin, "login", R"({"login":{"sts":"F","eNr":801}})",
         "ConnectedFromAnotherDevice "},
        {foundation::duringLogin, "claim", R"({"claim":{"sts":"F","eNr":801}})", ""},
        {foundation::duringLogin, "getContests", R"({"getContests":{"sts":"F","eNr":801}})", ""},
    };
    for (const auto& each : cases) {
        bool hasEnded = false;
        m_told.clear();
        m_client.SetLoginToken(each.token);
        m_client.SendRequest(
            {.command = each.command, .onResponse = [&](const Response&) { hasEnded = true; }});
        m_server.AnswerHttp(Http(each.answer));
        WaitUntil([&] { return hasEnded; });
        EXPECT_EQ(m_told, each.told) << each.token << " " << each.answer;
    }

    m_client.SetLoginToken(foundation::duringLogin);
    m_client.SendRequest(Request("updateUserInfo").ThatMovesNothing());
    // During a login a 401 may only mean that the new token isn't there yet. The request is held
    // back without an end and goes out with t2 as soon as that is set.
    m_server.AnswerHttp(Http("", "401 No"));
    EXPECT_FALSE(m_server.HasCaller(50));
    m_client.SetLoginToken("t2");
    WaitUntil([this] { return m_server.HasCaller(0); });
    EXPECT_TRUE(Has(m_server.AnswerHttp(Http(R"({"updateUserInfo":{"sts":"S"}})")), "Auth-Token: t2"));
    WaitForEnd();
    EXPECT_EQ(m_answers, R"(yes {"sts":"S"} )");
}

TEST_F(RestClientTest, CallbacksRunUnlessTheirOwnerIsGone)
{
    std::string heard;
    const auto note = [&](const char* name) {
        return [&heard, name](bool success, const Json&) { heard += success ? "success " : name; };
    };
    const RequestSignature request{.command = "go"};
    auto gone = std::make_unique<engine::Owner>();
    const RequestSignature requests[] = {request.Then(gone.get(), note("gone ")),
                                         request.Then(&m_owner, note("then "))};
    // The request was built while the owner was alive and is sent after its end, so Then must
    // check the owner when the answer comes.
    gone.reset();
    for (RequestSignature each : requests) {
        bool ended = false;
        // The capture copies the old callback before the assignment replaces it. The wrapper is
        // needed because the request of the lost owner says nothing, and the test would have no
        // sign that it has ended.
        each.onResponse = [&, respond = each.onResponse](const Response& response) {
            respond(response);
            ended = true;
        };
        m_client.SendRequest(each);
        m_server.AnswerHttp(Http(R"({"go":{"sts":"F","eNr":17}})"));
        WaitUntil([&] { return ended; });
    }
    EXPECT_EQ(heard, "then ");
}

TEST_F(RestClientTest, AQuerySaysWhyItHasFailed)
{
    // An exception in the reader turns a successful reply into a failed outcome: {"sts":"S"}
    // without n becomes "unanswered".
    const Query<int> query{{.command = "go"}, [](const Json& reply) {
                               if (!reply["n"])
                                   throw engine::Error("no number");
                               return reply["n"].Int();
                           }};
    const auto kindOf = [](const Outcome<int>& outcome) {
        // The ", told" at the end appears in no expected word, so the table also proves that none
        // of these failures was reported to the player.
        return std::string(outcome                  ? "done"
                           : outcome.HasNothing()   ? "nothing"
                           : outcome.IsRefused()    ? "refused"
                           : outcome.IsServerAway() ? "away"
                                                    : "unanswered") +
               (outcome.isReported ? ", told" : "");
    };
    for (const auto& [answer, expected] : {std::pair{R"("sts":"S","n":7)", "done"},
                                           {R"("sts":"S")", "unanswered"},
                                           {R"("sts":"F","eNr":1)", "nothing"},
                                           {R"("sts":"F","eNr":3)", "refused"},
                                           {R"("sts":"F","eNr":5002)", "away"}}) {
        std::string ended;
        m_client.SendRequest(
            query.Then(&m_owner, [&](const Outcome<int>& outcome) { ended = kindOf(outcome); }));
        m_server.AnswerHttp(Http(std::string(R"({"go":{)") + answer + "}}"));
        WaitUntil([&] { return !ended.empty(); });
        EXPECT_EQ(ended, expected) << answer;
    }
}

TEST_F(RestClientTest, EndsWhateverGoesWrongOnThisSide)
{
    RequestSignature request = Request("go");
    // An exception from a callback must end up in the log and must not escape into the client's
    // loop.
    request.onResponse = [](const Response&) { throw engine::Error("no such view"); };
    m_client.SendRequest(request);
    m_server.AnswerHttp(Http(R"({"go":{"sts":"S"}})"));
    WaitUntil([this] { return Logged("no such view"); });

    m_ends.clear();
    // Error 803 for a login calls for a notice, and showing it now fails. The caller must hear of
    // the end all the same.
    m_notices.fails = true;
    m_client.SendRequest(Request("login"));
    m_server.AnswerHttp(Http(R"({"login":{"sts":"F","eNr":803}})"));
    WaitForEnd();

    m_notices.fails = false;
    m_ends.clear();
    m_client.SetLoginToken("a\r\nb"); // no header may hold it
    m_client.SendRequest(Request("go").ThatFailsQuietly());
    // Even a request that can't be sent ends later and not inside SendRequest, so a caller is
    // never called back before its own call has returned.
    EXPECT_TRUE(m_ends.empty());
    WaitForEnd();
    EXPECT_EQ(m_ends.front(), Unreachable);
}

TEST_F(RestClientTest, LogsNoSecrets)
{
    m_client.SetLoginToken("secret0");
    // The first reply can be parsed and has a secret with an escaped quote and spaces around the
    // colon. The second breaks off inside a secret, so masking can't depend on valid JSON.
    for (const char* reply : {R"({"login":{"sts":"S","plr":{"lTn":"secret1"},"bDa":[{"bTn" : "sec\"ret"}]}})",
                              R"({"login":{"sts":"S","plr":{"dId":"secret2","lTn":"secr)"}) {
        m_ends.clear();
        m_client.SendRequest(Request("login"));
        while (m_ends.empty())
            AnswerFailure(Http(reply));
    }
    EXPECT_TRUE(Logged(R"("plr":{"lTn":"***"})"));
    EXPECT_TRUE(Logged("Cannot parse response"));
    // "secr" finds any of the secrets, the login token included. The other text is what would
    // remain of sec\"ret if the masking stopped at the escaped quote.
    EXPECT_FALSE(Logged("secr") || Logged("ret\"")) << testing::PrintToString(m_console);
}

}

}
