/*
 * Runs sign-in, Java requests and the game socket against a LocalServer that lives inside the
 * fixture. The constructor directs the deployment to that server and only then makes the managers.
 * SignIn has to come first in a test, as it stores the login token and the user id that later
 * commands carry. Everything asynchronous is awaited by WaitUntil, which steps the world, and
 * notices about a lost connection collect in told.
 */
#include "cardGames/TestModels.h"
#include "cardGames/comm/CardGamesCommManager.h"
#include "cardGames/comm/CommManagerJava.h"
#include "common/comm/CommandsBuilder.h"
#include "common/comm/Deployment.h"
#include "common/comm/ServerNotices.h"
#include "common/controllers/GameServerManager.h"
#include "common/controllers/SettingsTest.h"
#include "engine/net/HttpClient.h"
#include "server/LocalServer.h"

#include <chrono>
#include <thread>

using namespace cardGames::comm;
using common::comm::Command;
using common::comm::CommandsBuilder;
using common::comm::MMessage;
using common::controllers::GameServerManager;

namespace {

// A player's way through the real program's connections, with the real local server behind them.
class SessionTest : public SettingsTest {
protected:
    SessionTest()
    {
        // Comes before the managers are made, so that none of them can start out with other
        // addresses.
        common::comm::Deployment::Current() = common::comm::Deployment::Read(server.Deployment());
        common::comm::Notices.ShowDisconnected = [this](Command::Reason reason) {
            told += engine::NameOf(reason) + " ";
        };
        main = engine::SceneObject::Make("main")->Add<CardGamesCommManager>();
        java = engine::SceneObject::Make("java")->Add<CommManagerJava>();
        game = engine::SceneObject::Make("game")->Add<GameServerManager>();
        engine::SceneObject::Make("models")->Add<testModels::Models>()->m_user = user;
        world.Step();
    }
    // The handler set in the constructor captures this, so the global notices must be put back
    // before the fixture is gone.
    ~SessionTest() override { common::comm::Notices = notices; }

    // Gives up after 10,000 rounds of at least a millisecond each. The condition is evaluated once
    // more at the end, so it must bear being repeated. A failed ASSERT_TRUE leaves only this
    // function, and the calling test goes on.
    void WaitUntil(const std::function<bool()>& test)
    {
        for (int i = 0; i < 10'000 && !test(); i++) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            world.Step();
        }
        ASSERT_TRUE(test());
    }

    void SignIn()
    {
        Json player;
        main->Login({.deviceId = "phone"}, [&](bool success, const Json& reply) {
            EXPECT_TRUE(success);
            player = reply["plr"];
        });
        WaitUntil([&] { return bool(player); });
        main->SetLoginToken(player["lTn"].Text());
        user->m_user_id = player["uky"].Int();
    }
    std::string Ask(RequestSignature request)
    {
        std::string answer;
        // The "yes " or "no " in front keeps the answer from being empty even when the reply has
        // no text, and the wait below depends on that.
        java->SendRequest(AlwaysAnswered(std::move(request), [&](bool success, const Json& reply) {
            answer = (success ? "yes " : "no ") + reply.Write();
        }));
        WaitUntil([&] { return !answer.empty(); });
        return answer;
    }

    // Member initialisers run before the constructor's body, so this copy still holds the handlers
    // from before the change.
    const common::comm::ServerNotices notices = common::comm::Notices;
    server::LocalServer server;
    engine::net::HttpClient http;
    engine::Ref<CardGamesCommManager> main;
    engine::Ref<CommManagerJava> java;
    engine::Ref<GameServerManager> game;
    const std::shared_ptr<testModels::Player> user = std::make_shared<testModels::Player>();
    std::string told;
};

TEST_F(SessionTest, GuestsSignInEverywhereAndAgainAfterTheSessionsEnd)
{
    // The second round shows that a new sign-in works after the server has ended the first
    // session.
    for (int session = 1; session <= 2; session++) {
        SignIn();
        EXPECT_TRUE(Ask(JavaCommands::SendLoginRequest("")).starts_with("yes"));

        Json batch;
        java->MultiRequest({JavaCommands::GetPiggy(), JavaCommands::GetQuests()},
                           [&](bool, const Json& reply) { batch = reply["res"]; });
        WaitUntil([&] { return bool(batch); });
        // Results stand in the order of the requests: entry 1 belongs to GetQuests, the second in
        // the list.
        EXPECT_EQ(batch[size_t(1)]["getQuests"]["sts"].Text(), "S");

        EXPECT_EQ(told, "");
        server.EndSessions();
        EXPECT_EQ(Ask(JavaCommands::GetPiggy()), "no ");
        // Emptied here because the next round expects told to be empty until its own session ends.
        EXPECT_EQ(std::exchange(told, ""), "ConnectedFromAnotherDevice ");
    }
    EXPECT_FALSE(Logged(*main->LoginToken()));
}

TEST_F(SessionTest, TheGameSocketSurvivesCutAndSilentLines)
{
    SignIn();
    std::string events;
    game->Commands_manager().RegisterCommand(
        "C1", common::comm::QueueTypes::None,
        [&](const MMessage& message) { events += "seat " + message.GetString(0) + " "; });
    game->Socket_Disconnected_Event.Add(game.Get(), [&](bool) { events += "lost "; });
    game->Socket_Reconnected_Event.Add(game.Get(), [&] { events += "back "; });
    // Clears the events after each seat, so that a later wait cannot be met by old text.
    const auto takeSeat = [&] {
        game->Send(
            CommandsBuilder::BuildConnectTableCommand(user->m_user_id, main->LoginToken(), 7, false, {}));
        WaitUntil([&] { return events.ends_with("seat 0 "); });
        events.clear();
    };

    game->Connect([](bool success) { EXPECT_TRUE(success); });
    WaitUntil([&] { return game->m_connected; });
    takeSeat();
    // The pause gives the server at least 600 * 0.2 ms = 0.12 s of real time. Without it the
    // game's clock could run far ahead of the answers, and the line would look silent.
    for (int frame = 0; frame < 600; frame++) { // ten seconds, in which the server answers
        std::this_thread::sleep_for(std::chrono::microseconds(200));
        world.Step();
    }
    EXPECT_EQ(events, "");

    server.DropLines();
    WaitUntil([&] { return events.ends_with("back "); });
    EXPECT_EQ(events, "lost back ");
    takeSeat();

    // No line is cut this time; the empty replies alone must make the game report the loss. Calm
    // ends them before the wait for the reconnection.
    server.Cause({.where = "XX", .times = 99, .reply = ""});
    WaitUntil([&] { return events.ends_with("lost "); });
    server.Calm();
    WaitUntil([&] { return events.ends_with("back "); });
    takeSeat();

    server.SayToAll("E5");
    WaitUntil([&] { return !told.empty(); });
    EXPECT_EQ(told, "SessionTimeOut ");
}

}
