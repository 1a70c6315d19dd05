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
        manager->Login({.deviceId = "d1"}, &owner, [this](const common::Response& response) {
            answers += response.Succeeded() ? "yes " : "no ";
        });
    }
    void Answer(const std::string& response)
    {
        const size_t before = answers.size();
        server.AnswerHttp(response);
        WaitUntil([&] { return answers.size() > before || server.HasCaller(0); });
    }

    engine::Ref<CommManager> manager = engine::SceneObject::Make("comm")->Add<CommManager>();
    std::string answers;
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
    EXPECT_NE(ErrorText([&] { Deployment::Read(file); }).find("signingKey"), std::string::npos);
}

TEST(LoginRequestTest, TellsWhatIsKnownOfThePlayer)
{
    LoginRequest login{.deviceId = "d1",
                       .forVendorId = "v1",
                       .platform = 2,
                       .appVersion = 1002003,
                       .deviceModel = "Linux PC"};
    EXPECT_EQ(login.Body().Write(),
              R"({"dId":"d1","aVId":"v1","plm":2,"aVn":1002003,"dMl":"Linux PC","uOt":0,"eTSs":0})");

    login.facebook = {.id = "f1", .firstName = "Ann", .lastName = "Fay", .gender = "f"};
    login.google = {.id = "g1", .firstName = "Anna", .email = "a@b"};
    login.appleUserId = "a1";
    login.trackingInfo = engine::data::Json::Object({{"x", 1}});
    login.bonusToken = "b1";
    EXPECT_EQ(
        login.Body().Write(),
        R"({"dId":"d1","aVId":"v1","plm":2,"aVn":1002003,"dMl":"Linux PC","uOt":0,"eUy":"f1","fNe":"Anna",)"
        R"("lNe":"Fay","ger":"f","eUy2":"a1","eUy3":"g1","eml":"a@b","tIo":{"x":1},"bTn":"b1","eTSs":0})");
}

TEST_F(CommManagerTest, TheOldTokenGoesWithTheFirstAttemptOnly)
{
    std::string told;
    manager->SetLoginToken("old");
    manager->OnLoginTokenChanged.Add(manager.Get(), [&](const std::string& token) { told = token; });
    Login();
    EXPECT_EQ(told, "INVALID_LOGIN_TOKEN");
    std::string seen = server.AnswerHttp(Http("", "500 Oops"));
    EXPECT_TRUE(Has(seen, "Auth-Token: old") && Has(seen, "Cookie: lt=old"));
    WaitUntil([this] { return server.HasCaller(0); });
    seen = server.AnswerHttp(Http(R"({"login":{"sts":"S","player":"p"}})"));
    EXPECT_TRUE(Has(seen, "Auth-Token: INVALID_LOGIN_TOKEN"));
    WaitUntil([this] { return !answers.empty(); });
    EXPECT_EQ(answers, "yes ");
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
        answers.clear();
        Login();
        Answer(Http(reply));
        EXPECT_EQ(answers, expected) << reply;
    }

    told.clear();
    answers.clear();
    Login();
    for (int attempt = 0; attempt < 3; attempt++)
        Answer(Http("", "503 Busy"));
    EXPECT_EQ(answers, "no ");
    EXPECT_EQ(told, "") << "the caller tells the player";
}

TEST_F(CommManagerTest, TellsOnceWhenTheSessionIsOver)
{
    int timeouts = 0;
    manager->SessionTimeOut.Add(manager.Get(), [&] { ++timeouts; });
    for (int session = 1; session <= 2; session++) {
        answers.clear();
        Login();
        Answer(Http(R"({"login":{"sts":"S","player":"p"}})"));
        for (int minute = 0; minute < 59; minute++)
            world.Step(60);
        EXPECT_EQ(timeouts, session - 1);
        for (int minute = 0; minute < 10; minute++)
            world.Step(60);
        EXPECT_EQ(timeouts, session);
    }
}

TEST_F(CommManagerTest, ReportsVideosOnlyIfTheMakersWantIt)
{
    manager->VideoImpression(7, 0, 1, {}, {});
    EXPECT_FALSE(server.HasCaller(50));
    Load(Json::Object({{"SendVideoImpressionData", true}}));
    manager->VideoImpression(7, 0, 1, {}, "no video");
    EXPECT_EQ(BodyOf(server.AnswerHttp(Http(""))), R"({"uId":7,"vSe":0,"sts":1,"msg":"no video"})");
}

}
