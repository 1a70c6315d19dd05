/*
 * Checks the exact HTTP text that commands for the Java backend turn into, and how replies reach
 * the callbacks behind them. The fixture makes both managers and steps the world once. A typical
 * test then sends a command, has m_server give a canned reply, and inspects the request text that
 * AnswerHttp returns. Where a callback's outcome matters, WaitUntil comes first, because the reply
 * arrives some time after the send.
 */
#include "cardGames/comm/CommManagerJava.h"

#include "cardGames/albums/AlbumCommands.h"
#include "cardGames/comm/AdminCommands.h"
#include "cardGames/comm/CardGamesCommManager.h"
#include "cardGames/piggy/PiggyCommands.h"
#include "cardGames/quests/QuestCommands.h"
#include "cardGames/services/ServerPlayerStateController.h"
#include "common/comm/BackendTest.h"
#include "common/services/LoggerController.h"
#include "engine/device/Machine.h"

using cardGames::ServerPlayerStateController;
using common::LoggerController;
using namespace cardGames;

namespace {

class CommManagerJavaTest : public BackendTest {
protected:
    CommManagerJavaTest() { m_world.Step(); }

    engine::Ref<CardGamesCommManager> m_main = engine::SceneObject::Make("main")->Add<CardGamesCommManager>();
    engine::Ref<CommManagerJava> m_java = engine::SceneObject::Make("java")->Add<CommManagerJava>();
};

TEST_F(CommManagerJavaTest, SendsSeveralRequestsAsOne)
{
    m_main->SetLoginToken("t1");
    std::string answer;
    const auto note = [&](bool success, const Json& reply) {
        answer += (success ? "yes " : "no ") + reply.Write();
    };
    // The reply names getAlbumData before getPiggy, the reverse of this list. The expected text
    // still has piggy's success first, so replies are matched by name and the callbacks run in the
    // order of the requests.
    m_java->MultiRequest({PiggyCommands::GetPiggy().request.Then(&m_owner, note),
                          AlbumCommands::GetAlbumData(3).Then(&m_owner, note)});
    const std::string seen = m_server.AnswerHttp(
        Http(R"({"getMultiRequests":[{"getAlbumData":{"sts":"F"}},{"getPiggy":{"sts":"S"}}]})"));
    EXPECT_TRUE(seen.starts_with("POST /api/multirequests/getMultiRequests HTTP")) << seen;
    EXPECT_TRUE(Has(seen, "Auth-Token: t1"));
    EXPECT_NE(seen.find("\r\nDigest: "), seen.npos);
    EXPECT_EQ(
        BodyOf(seen),
        R"({"mRs":{"/piggy/getPiggy":{"uId":0},"/collectibles/getAlbumData":{"aId":3,"uId":0}},"uId":0})");
    // Waits only for the first text, so both callbacks have to run in the same go for the next
    // comparison to hold.
    WaitUntil([&] { return !answer.empty(); });
    EXPECT_EQ(answer, R"(yes {"sts":"S"}no {"sts":"F"})");
}

TEST_F(CommManagerJavaTest, AdminRequestsWaitForNobodyThatHasEnded)
{
    for (const char* reply : {R"({"login":{"sts":"S"}})", R"({"login":{"sts":"F","eNr":9}})", "rubbish"}) {
        int ended = 0;
        const auto login = JavaCommands::SendLoginRequest("g1").Then(&m_owner, [&](const auto&) { ++ended; });
        EXPECT_TRUE(m_java->SendAdminRequest(login));
        // While the first login is under way a second one is turned down with false, but its
        // callback must still run, which is why the loop below waits for two endings.
        EXPECT_FALSE(m_java->SendAdminRequest(login));
        // Answers as many calls as arrive, since the second ending may or may not need an HTTP
        // request of its own.
        while (ended < 2) {
            m_server.AnswerHttp(Http(reply));
            WaitUntil([&] { return ended == 2 || m_server.HasCaller(0); });
        }
    }
    EXPECT_FALSE(m_server.HasCaller(50));
}

TEST_F(CommManagerJavaTest, LargeAmountsArriveExactly)
{
    // 16,777,217 is 2^24 + 1, the first whole number that a float cannot hold; on a detour through
    // float it would arrive as 16777216.
    EXPECT_EQ(QuestCommands::GetEndGameQuestUpdate(7, 4, 16'777'217, 0).request.requestData.Write(),
              R"({"uId":7,"tId":4,"cCn":16777217,"hLCn":0})");
}

TEST_F(CommManagerJavaTest, AdminCommandsKeepTheirOddAddresses)
{
    m_java->SendAdminRequest(AdminCommands::UpdateUvs(3));
    const std::string seen = m_server.AnswerHttp(Http(R"({"/admin/newUvs":{"sts":"S"}})"));
    // The command's name starts with a slash of its own and is also the key of the reply, so the
    // three slashes in a row have to stay.
    EXPECT_TRUE(seen.starts_with("POST /api/admin///admin/newUvs HTTP")) << seen;
    EXPECT_EQ(BodyOf(seen), R"({"uvs":3,"uId":0})");
}

TEST_F(CommManagerJavaTest, KeepsValuesForThePlayerAndAlwaysAnswers)
{
    std::string answers;
    for (const char* reply : {R"({"getAll":{"sts":"S"}})", "rubbish"}) {
        m_java->SendCacheRequest("getAll", Json::Object({{"uId", 7}}), &m_owner,
                                 [&](const auto& answer) { answers += answer ? "yes " : "no "; });
        // Taken after the send, so the wait below ends only with an answer that came later.
        const size_t before = answers.size();
        const std::string seen = m_server.AnswerHttp(Http(reply));
        EXPECT_TRUE(seen.starts_with("POST /api/clientcache/getAll HTTP")) << seen;
        WaitUntil([&] { return answers.size() > before; });
    }
    EXPECT_EQ(answers, "yes no ");
}

TEST_F(CommManagerJavaTest, TheLogGoesToTheMainBackend)
{
    engine::device::MachineInfo info;
    // Each part of the version gets three digits: 1.2.3 becomes 1 * 1,000,000 + 2 * 1,000 + 3 =
    // 1002003.
    info.appVersion = "1.2.3";
    const engine::device::Machine machine(info);
    LoggerController::SendLoggingData.Raise("User", "line", {});
    EXPECT_EQ(BodyOf(m_server.AnswerHttp(Http(""))),
              R"({"aVn":1002003,"plm":2,"uId":null,"tId":"User","lDa":"line"})");
}

}
