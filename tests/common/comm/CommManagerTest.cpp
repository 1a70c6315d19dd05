/*
 * Tests CommManager with a loopback HTTP server: logins with their tokens and retries, the end of
 * a session, and reports about videos. Login starts a request whose outcome is added to m_answers
 * as "yes " or "no ", and the test then plays the server, one request at a time. Two further tests
 * need no server; they check how a Deployment is read and which JSON fields a LoginRequest sends.
 */
#include "common/comm/CommManager.h"

#include "common/comm/BackendTest.h"
#include "support/ErrorText.h"

using common::CommManager;
using common::LoginRequest;

namespace {

class CommManagerTest : public BackendTest {
protected:
    void Login()
    {
        m_manager->Login({.deviceId = "d1"}, &m_owner, [this](const common::Response& response) {
            m_answers += response.Succeeded() ? "yes " : "no ";
        });
    }
    void Answer(const std::string& response)
    {
        // An answer either completes the login, which makes m_answers longer, or leads to another
        // attempt, which shows as a new caller. Comparing with the earlier length keeps previous
        // outcomes from ending the wait.
        const size_t before = m_answers.size();
        m_server.AnswerHttp(response);
        WaitUntil([&] { return m_answers.size() > before || m_server.HasCaller(0); });
    }

    engine::Ref<CommManager> m_manager = engine::SceneObject::Make("comm")->Add<CommManager>();
    std::string m_answers;
};

TEST(DeploymentTest, MustBeWhole)
{
    using common::Deployment;
    engine::data::Json file = engine::data::Json::Parse(
        R"({"game":{"host":"h","port":7},"signingKey":"k","main":{"url":"m","setting":"s"},"second":{"url":"n"}})");
    const Deployment deployment = Deployment::Read(file);
    EXPECT_EQ(deployment.gamePort, 7);
    EXPECT_EQ(deployment.mainBackend.prodUrlConfigKey, "s");
    EXPECT_EQ(deployment.secondBackend.baseUrl, "n");
    file.Remove("signingKey");
    // The error must name the missing entry, so that an incomplete file can be corrected.
    EXPECT_NE(ErrorText([&] { Deployment::Read(file); }).find("signingKey"), std::string::npos);
}

TEST(LoginRequestTest, TellsWhatIsKnownOfThePlayer)
{
    LoginRequest login{.deviceId = "d1",
                       .forVendorId = "v1",
                       .platform = 2,
                       .appVersion = 1002003,
                       .deviceModel = "Linux PC"};
    // What isn't known is left out, but uOt and eTSs are sent even when they are 0.
    EXPECT_EQ(login.Body().Write(),
              R"({"dId":"d1","aVId":"v1","plm":2,"aVn":1002003,"dMl":"Linux PC","uOt":0,"eTSs":0})");

    login.facebook = {.id = "f1", .firstName = "Ann", .lastName = "Fay", .gender = "f"};
    login.google = {.id = "g1", .firstName = "Anna", .email = "a@b"};
    login.appleUserId = "a1";
    login.trackingInfo = engine::data::Json::Object({{"x", 1}});
    login.bonusToken = "b1";
    // The first name comes from Google although Facebook gives one too. The last name and gender,
    // which Google lacks here, still come from Facebook, and the three account ids go into fields
    // of their own.
    EXPECT_EQ(
        login.Body().Write(),
        R"({"dId":"d1","aVId":"v1","plm":2,"aVn":1002003,"dMl":"Linux PC","uOt":0,"eUy":"f1","fNe":"Anna",)"
        R"("lNe":"Fay","ger":"f","eUy2":"a1","eUy3":"g1","eml":"a@b","tIo":{"x":1},"bTn":"b1","eTSs":0})");
}

TEST_F(CommManagerTest, TheOldTokenGoesWithTheFirstAttemptOnly)
{
    std::string told;
    m_manager->SetLoginToken("old");
    m_manager->OnLoginTokenChanged.Add(m_manager.Get(), [&](const std::string& token) { told = token; });
    Login();
    // The stored token is given up before the server has answered. The first request still carries
    // it, in a header and in a cookie, but the retry after the error 500 already goes out with the
    // invalid one.
    EXPECT_EQ(told, "INVALID_LOGIN_TOKEN");
    std::string seen = m_server.AnswerHttp(Http("", "500 Oops"));
    EXPECT_TRUE(Has(seen, "Auth-Token: old") && Has(seen, "Cookie: lt=old"));
    WaitUntil([this] { return m_server.HasCaller(0); });
    seen = m_server.AnswerHttp(Http(R"({"login":{"sts":"S","player":"p"}})"));
    EXPECT_TRUE(Has(seen, "Auth-Token: INVALID_LOGIN_TOKEN"));
    WaitUntil([this] { return !m_answers.empty(); });
    EXPECT_EQ(m_answers, "yes ");
}

TEST_F(CommManagerTest, ALoginAlwaysCompletes)
{
    const std::pair<const char*, const char*> cases[] = {
        {R"({"login":{"sts":"F","eNr":1}})", "no "},
        {R"({"login":{"sts":"F","eNr":801}})", "no "},
        {R"({"login":{"sts":"F","eNr":5002}})", "no "},
        {"rubbish", "no "},

    };
    for (const auto& [reply, expected] : cases) {
        m_answers.clear();
        Login();
        // Some replies may lead to further attempts, so the same reply is given until the login
        // completes.
        while (m_answers.empty())
            Answer(Http(reply));
        EXPECT_EQ(m_answers, expected) << reply;
    }

    m_told.clear();
    m_answers.clear();
    Login();
    // The login gives up with the third refusal. With a fourth attempt, m_answers would still be
    // empty after the loop.
    for (int attempt = 0; attempt < 3; attempt++)
        Answer(Http("", "503 Busy"));
    EXPECT_EQ(m_answers, "no ");
    EXPECT_EQ(m_told, "") << "the caller tells the player";
}

TEST_F(CommManagerTest, TellsOnceWhenTheSessionIsOver)
{
    int timeouts = 0;
    m_manager->SessionTimeOut.Add(m_manager.Get(), [&] { ++timeouts; });
    // Nothing may happen in the first 59 minutes after a login, and exactly one event in the next
    // ten. The second round shows that a new login starts the time afresh and can run out again.
    for (int session = 1; session <= 2; session++) {
        m_answers.clear();
        Login();
        Answer(Http(R"({"login":{"sts":"S","player":"p"}})"));
        for (int minute = 0; minute < 59; minute++)
            m_world.Step(60);
        EXPECT_EQ(timeouts, session - 1);
        for (int minute = 0; minute < 10; minute++)
            m_world.Step(60);
        EXPECT_EQ(timeouts, session);
    }
}

TEST_F(CommManagerTest, ReportsVideosOnlyIfTheMakersWantIt)
{
    m_manager->VideoImpression(7, 0, 1, {}, {});
    // No settings are loaded yet, and without the setting no request may reach the server.
    EXPECT_FALSE(m_server.HasCaller(50));
    Load(Json::Object({{"SendVideoImpressionData", true}}));
    m_manager->VideoImpression(7, 0, 1, {}, "no video");
    EXPECT_EQ(BodyOf(m_server.AnswerHttp(Http(""))), R"({"uId":7,"vSe":0,"sts":1,"msg":"no video"})");
}

}
