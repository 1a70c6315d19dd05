/*
 * Plays whole sessions against a local server: signing in, asking both backends, deleting an
 * account and keeping the game socket alive. The fixture points the deployment at that server and
 * then makes the managers that the tests send through. Replies arrive while the world runs, so
 * each step waits for a condition before the next one begins. Notices to the player gather in
 * m_told, and tests empty it where a later check relies on a fresh start. Faults injected into the
 * server stand for bad replies and silent lines.
 */
#include "rummy/comm/RummyCommManager.h"

#include "rummy/comm/RummyCommands.h"
#include "rummy/comm/RummyGameServerManager.h"
#include "rummy/models/RummyModelManager.h"
#include "rummy/services/RummyStateController.h"
#include "rummy/startup/LoginResponseParsed.h"

#include "cardGames/comm/CommManagerJava.h"
#include "cardGames/comm/JavaCommands.h"
#include "cardGames/contests/ContestCommands.h"
#include "cardGames/match/ConnectToTableCommand.h"
#include "cardGames/piggy/PiggyCommands.h"
#include "cardGames/quests/QuestCommands.h"
#include "cardGames/services/ServerPlayerStateController.h"
#include "common/base/Deployment.h"
#include "common/comm/CommandsBuilder.h"
#include "common/popups/MessagePopup.h"
#include "common/popups/PopupManager.h"
#include "common/services/SettingsTest.h"
#include "engine/content/Assets.h"
#include "engine/data/Preferences.h"
#include "engine/device/Machine.h"
#include "engine/net/HttpClient.h"
#include "engine/scene/Template.h"
#include "server/LocalServer.h"
#include "support/RecordedNotices.h"

using namespace rummy;
using cardGames::CommManagerJava;
using cardGames::JavaCommands;
using cardGames::ServerPlayerStateController;
using common::Command;
using common::CommandsBuilder;
using common::LoginRequest;
using common::RequestEnd;
using common::RequestSignature;
using engine::data::Json;

namespace {

// Plays a session through the real program's connections and models, against the real local server.
class SessionTest : public SettingsTest {
protected:
    SessionTest()
    {
        // The deployment is set before the managers are made, so they find the local server's
        // settings from the start.
        common::Deployment::Current() = common::Deployment::Read(m_server.Deployment());
        Make<RummyStateController>()->CalcDeviceIdAsync({});
        m_models = Make<RummyModelManager>();
        m_flags = Make<ServerPlayerStateController>();
        m_main = Make<RummyCommManager>();
        m_java = Make<CommManagerJava>();
        m_game = Make<RummyGameServerManager>();
        m_world.Step();
    }

    static engine::device::MachineInfo ThisMachine()
    {
        auto info = engine::device::MachineInfo::OfThisMachine();
        info.appVersion = "1.2.3";
        return info;
    }
    template <class Part>
    static engine::Ref<Part> Make()
    {
        return engine::SceneObject::Make("part")->Add<Part>();
    }
    void WaitUntil(const std::function<bool()>& test) { ASSERT_TRUE(RunUntil(test)); }

    // The callback writes to a local variable, so the function may not return before the outcome
    // is there. A missing login counts as failed, while maintenance comes as a login with its mode
    // set.
    std::string SignIn()
    {
        std::string outcome;
        LoginResponseParsed::Request(
            LoginRequest::OfThisDevice(), &m_owner, [&](const auto& login, const auto&) {
                outcome = !login ? "failed" : login->maintenanceMode ? "maintenance" : "in";
            });
        WaitUntil([&] { return !outcome.empty(); });
        return outcome;
    }
    // Sends a request to a backend and returns how it ended.
    RequestEnd EndOf(common::RestClient& backend, RequestSignature request)
    {
        std::optional<RequestEnd> ended;
        // The request's own handler is copied into the new one before it is replaced, and it is
        // called after the end is noted. Typed callbacks added with Then therefore still get their
        // answer, and a second response to the same request fails the test.
        request.onResponse = [&, respond = request.onResponse](const common::Response& response) {
            EXPECT_FALSE(ended) << "it ends once";
            ended = response.end;
            if (respond)
                respond(response);
        };
        backend.SendRequest(std::move(request));
        WaitUntil([&] { return bool(ended); });
        return *ended;
    }

    // The machine, the server and the HTTP client are members and so exist before the
    // constructor's body makes any manager. Members are destroyed in reverse order, so these go
    // after the references declared below them.
    const engine::device::Machine m_machine{ThisMachine()};
    server::LocalServer m_server{{.clock = server::Clock::Manual()}}; // no bot sits down while a test waits
    engine::net::HttpClient m_http;
    engine::Ref<RummyModelManager> m_models;
    engine::Ref<ServerPlayerStateController> m_flags;
    engine::Ref<RummyCommManager> m_main;
    engine::Ref<CommManagerJava> m_java;
    engine::Ref<RummyGameServerManager> m_game;
    std::string m_told;
    RecordedNotices m_notices{m_told};
    engine::Owner m_owner;
};

TEST_F(SessionTest, GuestsSignInEverywhereAndAgainAfterTheSessionsEnd)
{
    int player = 0;
    for (int session = 1; session <= 2; session++) {
        EXPECT_EQ(SignIn(), "in");
        // A new guest starts with 25'000 coins. The 777 are written into the account at the end of
        // the first round, so finding them in the second shows that the sign-in led back to the
        // same account.
        EXPECT_EQ(m_models->GetUser()->GetCoins(), session == 1 ? 25'000 : 777);
        EXPECT_TRUE(m_models->GetSingleRummyMatch("7") && m_models->cashier);
        EXPECT_EQ(std::exchange(player, m_models->user->userId), session == 1 ? 0 : player);

        // The second backend has a login of its own, which comes before the requests sent to it
        // below.
        EXPECT_EQ(EndOf(m_java->GetRestClient(), JavaCommands::SendLoginRequest("").request),
                  RequestEnd::Succeeded);
        std::string quests;
        // Both requests go out in one call, and the test waits for the quests. A reply without sts
        // gives "none", which ends the wait and fails the comparison at once.
        m_java->MultiRequest({PiggyCommands::GetPiggy().request,
                              QuestCommands::GetQuests().request.Then(&m_owner, [&](bool, const Json& reply) {
                                  quests = reply["sts"].Text("none");
                              })});
        WaitUntil([&] { return !quests.empty(); });
        EXPECT_EQ(quests, "S");
        bool hasFlags = false;
        m_flags->GetAll([&] { hasFlags = true; });
        WaitUntil([&] { return hasFlags; });
        EXPECT_FALSE(m_flags->GetAllRequestFailed());

        EXPECT_EQ(m_told, "");
        m_server.Change(player, [](server::Player& account) { account.coins = 777; });
        m_server.EndSessions();
        // Once the sessions have ended, the next request must end as taken over and give the
        // player exactly one notice.
        EXPECT_EQ(EndOf(m_java->GetRestClient(), PiggyCommands::GetPiggy().request), RequestEnd::TakenOver);
        EXPECT_EQ(std::exchange(m_told, ""), "ConnectedFromAnotherDevice ");
    }
    // The log must contain neither the login token, nor the device id, nor the key that signs
    // requests.
    const std::string deviceId = RummyStateController::Instance()->GetDeviceId();
    for (const std::string& secret :
         {*m_main->LoginToken(), deviceId, m_server.Deployment()["signingKey"].Text()})
        EXPECT_FALSE(Logged(secret));
}

TEST_F(SessionTest, ALoginThatBringsNobodyInChangesNothing)
{
    m_server.SetMaintenance(true);
    EXPECT_EQ(SignIn(), "maintenance");
    m_server.SetMaintenance(false);
    // The replies are one marked S that brings no player, one marked F with an error number, and
    // one that is no JSON at all.
    for (const char* reply :
         {R"({"login":{"sts":"S","lby":{}}})", R"({"login":{"sts":"F","eNr":1}})", "rubbish"}) {
        // The fault is good for three requests, so a repeated attempt would meet it too.
        // ClearFaults removes what is left, or the next sign-in would still get the bad reply.
        m_server.Inject({.where = "/api/login", .times = 3, .reply = reply});
        EXPECT_EQ(SignIn(), "failed") << reply;
        m_server.ClearFaults();
    }
    EXPECT_FALSE(m_models->user);
    EXPECT_EQ(SignIn(), "in");
}

TEST_F(SessionTest, RepliesReachWhoAskedAndTheModels)
{
    SignIn();
    std::string answers;
    const auto note = [&](const std::string& answer) { answers += answer + " "; };
    RummyCommands::Bonus hourly{.type = 1};
    // The second claim of the hour is refused.
    for (int claim = 1; claim <= 2; claim++)
        EXPECT_EQ(EndOf(m_main->GetRestClient(),
                        RummyCommands::ClaimBonus(hourly).Then(
                            &m_owner,
                            [&](const auto& claimed) {
                                // A refused claim still calls back, but with an empty result, so
                                // it has to be tested before the balance is read.
                                note(claimed ? std::to_string(claimed->newCoinsBalance) : "refused");
                            })),
                  claim == 1 ? RequestEnd::Succeeded : RequestEnd::Refused);
    EndOf(m_main->GetRestClient(),
          RummyCommands::GetTableData("7").Then(&m_owner, [&](const auto& match) { note((*match)->id); }));
    EndOf(m_main->GetRestClient(),
          RummyCommands::StatsOf(m_models->user->userId).Then(&m_owner, [&](const auto& stats) {
              note((*stats)->country);
          }));
    // The contest is injected so that the test knows its id. The member that wraps the reply has
    // the same name as the address.
    m_server.Inject({.where = "/api/getContests",
                     .reply = R"({"getContests":{"sts":"S","cOts":{"oGg":[{"ctId":3,"gMe":"G"}]}}})"});
    EndOf(m_main->GetRestClient(),
          ContestCommands::GetContests(true, true, true).Then(&m_owner, [&](const auto& contests) {
              note("contest " + std::to_string(contests->at(0)->id));
          }));
    // The order is certain because EndOf waits for each request before the next is sent. The first
    // claim adds 500 to the 25'000 coins of a new guest.
    EXPECT_EQ(answers, "25500 refused 7 ZZ contest 3 ");
}

TEST_F(SessionTest, ADeletedAccountIsForgottenOnBothSides)
{
    // The popups are made from a template in the assets folder, so the folder has to be set first.
    engine::content::SetAssetsFolder(assetsFolder);
    const auto popups = engine::Template::Make("services/Popups")->Get<common::PopupManager>();
    auto& preferences = engine::data::Preferences::Instance();
    // This setting shows whether local data was wiped: it must outlive the refused deletion and be
    // gone after the successful one.
    preferences.Set("a setting", "5");
    SignIn();
    // The injected refusal meets the first request, and the second reaches the server's own
    // answer.
    m_server.Inject({.where = "/api/revokeUser", .reply = R"({"revokeUser":{"sts":"F","eNr":1}})"});
    for (const bool isDone : {false, true}) {
        m_main->DeleteUserAccount();
        WaitUntil([&] { return Logged(isDone ? "successfully deleted user" : "Failed to delete user"); });
        m_world.Step();
        EXPECT_TRUE(popups->IsPopupOfTypeShown<common::MessagePopup>());
        EXPECT_EQ(preferences.Has("a setting"), !isDone);
    }
    // Signing in replaces the user in the models, so the old id has to be kept before that.
    const int former = m_models->user->userId;
    SignIn();
    EXPECT_NE(m_models->user->userId, former);
    // The program must be quitting after this time without a click on the popup.
    m_world.Run(3);
    EXPECT_TRUE(m_world.IsQuitting());
}

// The match begins with it.
class Seating final : public cardGames::ConnectToTableCommand {
public:
    explicit Seating(std::string& events) : m_events(events) {}

private:
    // Only this step of the command is replaced, so a refused seat still goes through the
    // inherited code and gives its notice.
    void HandleStoreBotAvatars() override { m_events += "seat "; }

    std::string& m_events;
};

TEST_F(SessionTest, TheGameSocketSurvivesCutAndSilentLines)
{
    SignIn();
    std::string events;
    m_game->GetCommandsManager().OverrideCommand("C1", std::make_shared<Seating>(events));
    m_game->SocketDisconnectedEvent.Add(m_game.Get(), [&](bool) { events += "lost "; });
    m_game->SocketReconnectedEvent.Add(m_game.Get(), [&] { events += "back "; });
    const auto sitDown = [&] {
        m_game->Send(CommandsBuilder::BuildConnectTableCommand(m_models->user->userId, m_main->LoginToken(),
                                                               7, false, {}));
    };
    // The log is emptied after the seat is taken, so a later wait cannot be satisfied by an old
    // entry.
    const auto takeSeat = [&] {
        sitDown();
        WaitUntil([&] { return events.ends_with("seat "); });
        events.clear();
    };

    m_game->Connect([](bool success) { EXPECT_TRUE(success); });
    WaitUntil([&] { return m_game->connected; });
    const auto setCoins = [&](int64_t coins) {
        m_server.Change(m_models->user->userId, [=](server::Player& player) { player.coins = coins; });
    };
    // The seat costs 100 coins: with 40 the player is told that 60 are missing, and with exactly
    // 100 the seat is given.
    setCoins(40);
    sitDown();
    WaitUntil([&] { return !m_told.empty(); });
    EXPECT_EQ(std::exchange(m_told, ""), "60 coins missing ");
    setCoins(100);
    takeSeat();
    // A line in good order must not be taken for a dead one, so ten seconds of play may bring
    // neither a loss nor a return.
    const double later = engine::Clock::Now() + 10;
    WaitUntil([=] { return engine::Clock::Now() > later; }); // the server answers all the time
    EXPECT_EQ(events, "");

    m_server.DropConnections();
    WaitUntil([&] { return events.ends_with("back "); });
    // A cut line is reported lost once and back once. After that a seat can be taken again over
    // the new connection.
    EXPECT_EQ(events, "lost back ");
    takeSeat();

    // Here the line is not cut, but XX gets an empty reply, so the game has to notice the silence
    // itself. The fault holds for up to 99 times and must be cleared before the line can recover.
    m_server.Inject({.where = "XX", .times = 99, .reply = ""});
    WaitUntil([&] { return events.ends_with("lost "); });
    m_server.ClearFaults();
    WaitUntil([&] { return events.ends_with("back "); });
    takeSeat();

    // The server can also end the session unasked, and the message then reaches the player through
    // the socket.
    m_server.SendToAll("E5");
    WaitUntil([&] { return !m_told.empty(); });
    EXPECT_EQ(m_told, "SessionTimeOut ");
}

}
