/*
 * Sends requests through the client to a server on the same machine and checks both sides: the
 * text that arrives there, and the Response, the goods and the unknown outcomes that follow here.
 * Send plays the server for one request, and Answered reduces the Response to a text that the
 * tables compare. The host in the scene supplies the token, although the client is given only an
 * address.
 */
#include "features/framework/host/TollgroveRestClient.h"

#include "common/services/SettingsTest.h"
#include "engine/net/HttpClient.h"
#include "features/framework/TestHost.h"
#include "foundation/BackendRequest.h"
#include "foundation/GoodsWatch.h"
#include "support/LoopbackServer.h"

namespace features {

namespace {

class TollgroveRestClientTest : public SettingsTest {
protected:
    // OutcomeUnknown belongs to the class and not to one request, so this counts the reports of
    // all sends in a test.
    TollgroveRestClientTest()
    {
        RequestSignature::OutcomeUnknown.Add(&m_client, [this](const std::string&) { ++m_unknownOutcomes; });
    }
    // Sends a request, gives the server's answers and returns the requests that it saw.
    std::vector<std::string> Send(const RequestSignature& request, const std::vector<std::string>& answers)
    {
        const auto task = m_client.SendRequest(request);
        std::vector<std::string> seen;
        for (const std::string& answer : answers) {
            EXPECT_TRUE(RunUntil([this] { return m_server.HasCaller(0); }));
            seen.push_back(m_server.AnswerHttp(answer));
        }
        // Answered relies on this wait, because its callback writes to a local variable.
        EXPECT_TRUE(RunUntil([&] { return task.IsDone(); }));
        return seen;
    }
    // Puts the number of the end before the reply: an eNr of 5 gives 2 and then the JSON. Without
    // a readable reply the number stands alone.
    std::string Answered(const std::string& answer)
    {
        Response response;
        const auto receive = [&](const Response& given) { response = given; };
        Send({.command = "roll", .onResponse = receive}, {answer});
        return std::to_string(int(response.end)) + response.reply.Write();
    }

    engine::net::LoopbackServer m_server;
    engine::net::HttpClient m_http;
    Ref<TestHost> m_host = SceneObject::Make("Host")->Add<TestHost>();
    TollgroveRestClient m_client{m_server.Address("/api")};
    int m_unknownOutcomes = 0;
};

}

TEST_F(TollgroveRestClientTest, SendsTheTokenOfTheMoment)
{
    const std::string reply = Http(R"({"roll":{"sts":"S"}})");
    const RequestSignature request{.command = "roll",
                                   .requestData = Json::Object({{"uId", 7}}),
                                   .signRequest = true,
                                   .commandPrefix = "monopoly"};
    for (const char* token : {"first", "second"}) {
        // The clock goes back by 3 milliseconds between the rounds. utp must rise all the same, so
        // the second is the first plus one, 1750000000124.
        engine::Clock::SetWall(*token == 'f' ? 1'750'000'000'123
                                             : 1'750'000'000'120); // The clock is set right.
        m_host->token = token;
        const std::string seen = Send(request, {reply}).front();
        EXPECT_TRUE(seen.starts_with("POST /api/monopoly/roll HTTP/1.1\r\n")) << seen;
        EXPECT_NE(seen.find(std::string("Auth-Token: ") + token), seen.npos);
        EXPECT_NE(seen.find(*token == 'f' ? "utp: 1750000000123" : "utp: 1750000000124"), seen.npos) << seen;
        // The body is the same in both rounds, but token and utp are not, and the digest changes
        // with them.
        EXPECT_EQ(seen.find("Digest: Je42ZXbx5RF6a1bVza/3RZnooJE=") != seen.npos, *token == 'f') << seen;
    }
    // During the login the request ends without reaching the server.
    m_host->token = foundation::duringLogin;
    EXPECT_TRUE(Send(request, {}).empty());
    EXPECT_FALSE(m_server.HasCaller(50));
}

// In these cases no unknown outcome may be reported, and goods move only on success. 801 leads to
// the same end as a status or as an eNr, and a failed status such as 500 wins over the eNr in the
// body.
TEST_F(TollgroveRestClientTest, EveryAnswerBecomesAResponse)
{
    const std::pair<std::string, std::string> cases[] = {
        {Http(R"({"roll":{"sts":"s","n":1}})"), R"(0{"sts":"s","n":1})"},
        {Http(R"({"roll":{"sts":"F","eNr":1}})"), R"(1{"sts":"F","eNr":1})"},
        {Http(R"({"roll":{"sts":"F","eNr":5}})"), R"(2{"sts":"F","eNr":5})"},
        {Http(R"({"roll":{"sts":"F","eNr":801}})"), R"(3{"sts":"F","eNr":801})"},
        {Http("", "801 Elsewhere"), "3"},
        {Http("", "401 Unauthorised"), "3"},
        {Http(R"({"roll":{"sts":"F","eNr":2}})", "500 Broken"), R"(5{"sts":"F","eNr":2})"},
        {Http("", "503 Busy"), "5"},
    };
    for (const auto& [answer, response] : cases) {
        const foundation::GoodsWatch goods;
        EXPECT_EQ(Answered(answer), response) << answer;
        EXPECT_EQ(goods.HaveMoved(), response.starts_with('0')) << answer;
    }
    EXPECT_EQ(m_unknownOutcomes, 0);

    // The server may have carried these out.
    const std::pair<std::string, std::string> unclear[] = {
        {Http(R"({"roll":{"n":1}})"), R"(4{"n":1})"},
        {Http(R"({"roll":)"), "4"},
        {Http(R"({"other":{"sts":"S"}})"), "4"},
        {Http("", "502 Bad gateway"), "5"},
        {Http(R"({"roll":{"sts":"F","eNr":802}})"), R"(2{"sts":"F","eNr":802})"},
        {"HTTP/1.1 200 OK\r\nContent-Length: 9\r\n\r\n{", "5"},
    };
    int count = 0;
    for (const auto& [answer, response] : unclear) {
        const foundation::GoodsWatch goods;
        EXPECT_EQ(Answered(answer), response) << answer;
        EXPECT_TRUE(goods.HaveMoved()) << answer;
        // Counting up demands exactly one report for each answer.
        EXPECT_EQ(m_unknownOutcomes, ++count) << answer;
    }
    EXPECT_EQ(m_host->messages, 0);
}

TEST_F(TollgroveRestClientTest, TriesAgainOnlyIfAskedTo)
{
    const std::string busy = Http("", "503 Busy");
    const RequestSignature request{.command = "getRolls"};
    EXPECT_EQ(Send(request, {busy}).size(), 1u);
    EXPECT_FALSE(m_server.HasCaller(50));
    // With 3, an error status and an unreadable page are both followed by another request. retry=1
    // is a mark and not the number of the try: the third request carries it too.
    m_client.defaultRetryAmount = 3;
    const auto seen = Send(request, {busy, Http("<html>"), Http(R"({"getRolls":{"sts":"S"}})")});
    EXPECT_EQ(seen[0].find("retry=1"), std::string::npos);
    EXPECT_TRUE(seen[2].starts_with("POST /api/getRolls?retry=1 ")) << seen[2];
}

}
