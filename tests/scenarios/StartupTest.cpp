// The way from the start of the program into the lobby, and back into it after a lost session.
#include "cardGames/account/DeleteAccountPopup.h"
#include "common/popups/PopupManager.h"
#include "support/Scenario.h"

#include "cardGames/contests/ContestCommands.h"
#include "cardGames/lobby/LobbyLife.h"
#include "cardGames/models/ModelManager.h"
#include "cardGames/quests/QuestCommands.h"
#include "common/base/Deployment.h"
#include "common/comm/CommManager.h"
#include "engine/data/Preferences.h"
#include "engine/device/AccountSignIn.h"
#include "engine/device/StandIn.h"
#include "rummy/match/GameController.h"
#include "rummy/services/RummyStateController.h"
#include "rummy/startup/LobbyController.h"
#include "rummy/startup/LobbyEntry.h"
#include "support/GinPlayer.h"
#include "support/ScriptedSocialNetwork.h"

#include <numeric>

namespace {

using namespace std::chrono_literals;
using namespace rummy;
using engine::data::Preferences;
using Lobby = Scenario;
using Requests = std::vector<server::LocalServer::Received>;

constexpr const char* login = "/api/login";

Requests To(Requests requests, std::string_view path)
{
    std::erase_if(requests, [&](const auto& request) { return request.path != path; });
    return requests;
}

// Reports of one frame travel side by side, so the server may receive them in any order.
std::vector<int> Milestones(const Requests& requests)
{
    std::vector<int> milestones;
    for (const auto& report : To(requests, "/funnel"))
        milestones.push_back(report.body["eId"].Int());
    std::ranges::sort(milestones);
    return milestones;
}

std::vector<int> Range(int first, int last)
{
    std::vector<int> numbers(size_t(last - first + 1));
    std::iota(numbers.begin(), numbers.end(), first);
    return numbers;
}

// A feature that notes what the lobby tells it.
struct Listener : Owner {
    Listener()
    {
        LobbyLife::PlayerChanged.Add(this, [this] { heard += "changed "; });
        LobbyLife::SignedIn.Add(this, [this] { heard += "in "; });
        LobbyLife::LobbyShown.Add(this, [this] { heard += "shown "; });
        LobbyLife::SessionStarted.Add(this, [this] { heard += "started "; });
        LobbyLife::LobbyEntered.Add(this, [this] { heard += "entered "; });
        LobbyLife::BatchRequested.Add(this, [this](LobbyLife::Batch& batch) {
            batch.push_back(
                RequestSignature(QuestCommands::GetQuests()).Then(this, [this](bool success, const Json&) {
                    answers += success;
                }));
        });
    }

    std::string heard;
    int answers = 0;
};

// --- the main road

TEST_F(Lobby, AFirstStartLeadsAGuestToTheFirstTable)
{
    game.Start({.isNew = true});
    game.Wait("SignIn/Guest");
    game.Screenshot("choices");
    game.Click("SignIn/Guest");
    game.Wait("SearchingForPlayerPopup");

    const Requests requests = server.TakeReceived();
    std::vector<int> expected = Range(4, 36);
    expected.insert(expected.begin(), 1);
    EXPECT_EQ(Milestones(requests), expected);
    for (const auto& report : To(requests, "/funnel"))
        EXPECT_EQ(report.body["iNu"].Int(), report.body["eId"].Int() <= 32);
    EXPECT_EQ(Account().avatar["n"].Text(), "Guest");
    EXPECT_EQ(game.Log().find(Account().device), std::string::npos) << "the device id is a credential";
}

TEST_F(Lobby, AReturningPlayerIsInTheLobbyWithinThreeSeconds)
{
    game.Start({.coins = 4321});
    game.Wait("WelcomeOverlay");
    game.Run(1.2);
    game.Screenshot("progress");
    WaitForLobby();
    EXPECT_LT(Clock::Now(), 3);
    game.Wait("Header/CoinsText", "4,321");
    game.Run(1);
    EXPECT_EQ(Milestones(server.TakeReceived()), Range(1, 33));
    EXPECT_FALSE(PopupManager::Instance()->IsPopupShown());
}

TEST_F(Lobby, WithoutAChoiceThePlayerBecomesAGuest)
{
    game.Start({.isNew = true});
    game.Wait("SignIn/Guest");
    game.Run(9);
    game.ExpectError("Google sign-in exception");
    game.Click("SignIn/Google");
    game.Run(9);
    EXPECT_TRUE(game.IsVisible("SignIn/Guest")) << "a failed sign-in starts the countdown again";
    EXPECT_TRUE(To(server.TakeReceived(), login).empty());
    WaitForLobby(3);
    EXPECT_EQ(Preferences::Instance().Text("sign_in_provider"), "Guest");
}

TEST_F(Lobby, TheBackKeyAsksBeforeLeaving)
{
    StartInLobby();
    game.Key(Key::Back);
    game.Click("QuestionPopup/[Stay]");
    game.Run(0.5);
    game.Key(Key::Back);
    game.Click("QuestionPopup/[Leave]");
    game.Run(0.1);
    EXPECT_FALSE(game.IsRunning());
}

// --- the player is never stuck under the welcome overlay

const std::pair<const char*, server::Fault> faults[] = {
    {"refused", {.where = "", .status = 503}}, {"cut", {.where = "", .cut = true}},
    {"silent", {.where = "", .delay = 1h}},    {"rubbish", {.where = "", .reply = "{rubbish"}},
    {"empty", {.where = "", .reply = "{}"}},
};

// Presses the buttons of all messages until the lobby takes input. Returns how many there were.
int InsistOnLobby(app::Driver& game)
{
    game.Wait("WelcomeOverlay");
    const auto button = [&]() -> std::string {
        for (const char* path : {"LobbyErrorMessage/OK", "MessagePopup/OK"})
            if (game.CanClick(path))
                return path;
        return "";
    };
    for (int messages = 0; messages < 5; ++messages) {
        game.WaitUntil([&] { return !game.IsVisible("WelcomeOverlay") || !button().empty(); },
                       "the lobby or a message", 100);
        if (button().empty())
            return messages;
        game.Server().ClearFaults();
        game.Click(button());
        game.Run(0.5);
    }
    ADD_FAILURE() << "the messages don't end";
    return -1;
}

class StartupFaults : public Scenario, public testing::WithParamInterface<const char*> {};

TEST_P(StartupFaults, EndInTheLobby)
{
    game.IgnoreErrors("");
    StartInLobby();
    for (auto [name, fault] : faults) {
        SCOPED_TRACE(name);
        game.Stop();
        server.ClearFaults();
        server.TakeReceived();
        fault.where = GetParam();
        fault.times = 99;
        server.Inject(fault);
        game.Restart();
        const int messages = InsistOnLobby(game);
        EXPECT_FALSE(To(server.TakeReceived(), GetParam()).empty()) << "the start makes no such request";
        if (fault.where == login)
            EXPECT_EQ(messages, 1);
        EXPECT_EQ(game.Count("Pages/MatchView"), 4);
    }
}

INSTANTIATE_TEST_SUITE_P(Lobby, StartupFaults,
                         testing::Values("/content/Splash/splash_config.json",
                                         "/content/AvatarBundles_2/avatar_bundles_list.json",
                                         "/content/AvatarBundles_2/avatar_items_percent.json", "/funnel",
                                         login, "/services/clientcache/getAll", "/services/hybrid/login",
                                         "/api/getDeckInventory"),
                         [](const auto& info) {
                             std::string name = info.param;
                             std::ranges::replace_if(
                                 name, [](char letter) { return !std::isalnum(letter); }, '_');
                             return name.substr(1);
                         });

TEST_F(Lobby, WithoutAServerThePlayerIsToldAndCanTryAgain)
{
    game.IgnoreErrors("");
    game.Start({.scene = ""});
    const Deployment deployment = Deployment::Current();
    game.Stop();
    game.CurrentSetup() = {.settings = {{deployment.mainBackend.prodUrlConfigKey, "http://127.0.0.1:1"}}};
    for (const char* file : {"Splash/splash_config.json", "FakeGoods/fake_goods_files.json",
                             "Popups/V4/popups_bundles_list.json", "AvatarBundles_2/avatar_bundles_list.json",
                             "AvatarBundles_2/avatar_items_percent.json"})
        server.Inject({.where = std::string("/content/") + file, .times = 999, .cut = true});
    game.Restart();
    for (int attempt = 1; attempt <= 2; ++attempt) {
        game.Wait("MessagePopup/OK", "TRY AGAIN");

        game.Run(0.6);
        game.Screenshot("login");
        game.Click("MessagePopup/OK");
        game.WaitGone("MessagePopup");
    }
    game.Wait("MessagePopup/OK", "TRY AGAIN");
}

TEST_F(Lobby, TheFourthMissingFileIsReportedToThePlayer)
{
    game.ExpectError("Cannot load remote config");
    game.IgnoreErrors("Failed to load dynamic files");
    for (const char* file : {"FakeGoods/fake_goods_files.json", "AlbumFooter/album_footer_files.json",
                             "AlbumsArchive/albums_archive_files.json", "Popups/V4/popups_bundles_list.json"})
        server.Inject({.where = std::string("/content/") + file, .status = 404});
    game.Start();
    game.Wait("LobbyErrorMessage/OK");
    game.Screenshot("message");
    server.TakeReceived();
    game.Click("LobbyErrorMessage/OK");
    WaitForLobby();
    game.Run(1);
    EXPECT_FALSE(game.IsVisible("LobbyErrorMessage/OK"));
    EXPECT_EQ(To(server.TakeReceived(), "/content/Popups/V4/popups_bundles_list.json").size(), 1u);
}

TEST_F(Lobby, ALinksBonusCodeSurvivesAFailedLoginAndIsSentOnce)
{
    server.Inject({.where = login, .reply = R"({"login":{"sts":"F","eNr":17}})"});
    game.Start({.link = "marrowfell://open?bc=SECRET&mesID=7"});
    EXPECT_EQ(InsistOnLobby(game), 1);
    LobbyController::Instance()->ShowWelcomeOverlay();
    WaitForLobby();

    std::string codes;
    for (const auto& request : To(server.TakeReceived(), login))
        codes += request.body["bTn"].Text("none") + request.body["mId"].Text() + " ";
    EXPECT_EQ(codes, "SECRET7 SECRET7 none ");
    EXPECT_EQ(game.Log().find("SECRET"), std::string::npos);
}

TEST_F(Lobby, MaintenanceAndABanEndTheStart)
{
    server.SetMaintenance(true);
    game.Start();
    game.Wait("MaintenancePopup");
    game.Run(1);
    game.Screenshot("maintenance");

    server.SetMaintenance(false);
    server.Change(app::Driver::PlayerId, [](server::Player& player) { player.isBanned = true; });
    game.Restart();
    game.Wait("BanUserPopup/Title", "Failed to connect");
    game.Key(Key::Back);
    game.Click("BanUserPopup/Support");
    game.Run(1);
    game.Screenshot("ban");
    EXPECT_TRUE(game.IsVisible("BanUserPopup") && game.IsVisible("WelcomeOverlay"));
    EXPECT_FALSE(game.IsVisible("BanUserPopup/CloseButton"));
    EXPECT_EQ(game.OpenedAddresses().size(), 1u);
}

// --- a second login

TEST_F(Lobby, ANewerVersionIsAnnouncedBeforeTheLogin)
{
    game.Start({.settings = {{"LatestVersion", 9'001'002}}});
    game.Wait("NewVersionPopup/Cancel");
    EXPECT_TRUE(game.Text("NewVersionPopup/Body").ends_with("Latest version: 9.1.2"));
    game.Screenshot("offered");
    EXPECT_TRUE(To(server.TakeReceived(), login).empty());
    game.Click("NewVersionPopup/Cancel");
    WaitForLobby();

    server.TakeReceived();
    game.CurrentSetup().settings["ForceUpdate"] = true;
    game.Restart();
    game.Click("NewVersionPopup/Update");
    game.Screenshot("required");
    game.Key(Key::Back);
    game.Run(5);
    EXPECT_TRUE(game.IsVisible("NewVersionPopup"));
    EXPECT_FALSE(game.IsVisible("NewVersionPopup/Cancel"));
    EXPECT_TRUE(game.OpenedAddresses().back().starts_with(server.Deployment()["storeUrl"].Text()));
    EXPECT_TRUE(To(server.TakeReceived(), login).empty()) << "nobody gets past a required update";
}

TEST_F(Lobby, ALostSessionRunsTheChainAgainAndNothingTwice)
{
    Listener feature;
    const auto expectOneLogin = [&](const char* occasion) {
        game.Wait("WelcomeOverlay");
        WaitForLobby();
        game.Run(1);
        const Requests requests = server.TakeReceived();
        EXPECT_EQ(To(requests, login).size(), 1u) << occasion;
        EXPECT_EQ(std::exchange(feature.heard, ""), "in shown started entered ") << occasion;
        EXPECT_EQ(std::exchange(feature.answers, 0), 1) << occasion;
        EXPECT_FALSE(PopupManager::Instance()->IsPopupShown()) << occasion;
        return Milestones(requests);
    };
    const auto stayAway = [&](double seconds) {
        game.Minimise();
        game.Skip(seconds);
        game.Restore();
    };
    game.Start();
    expectOneLogin("the start");

    stayAway(290);
    game.Run(1);
    EXPECT_FALSE(game.IsVisible("WelcomeOverlay"));
    stayAway(301);
    EXPECT_EQ(expectOneLogin("a time-out"), std::vector<int>());

    server.EndSessions();
    CommManager::Instance()->SendRequest(ContestCommands::GetContestAwards());
    game.Wait("DisconnectPopup/Message", "*another device");
    game.Click("DisconnectPopup/[Reconnect]");
    expectOneLogin("a sign-in elsewhere");

    game.Skip(3700);
    game.Wait("MessagePopup", "*inactive for more than 60 minutes*");
}

TEST_F(Lobby, LoginsDoNotOverlap)
{
    server.Inject({.where = login, .delay = 5s});
    game.Start({.testAccounts = true});
    game.Run(4);
    LobbyController::Instance()->ContinueLogin();
    LobbyController::Instance()->FacebookLogin({}, false, false);
    game.Run(1);
    EXPECT_EQ(To(server.TakeReceived(), login).size(), 1u);
    WaitForLobby();
    const Requests later = To(server.TakeReceived(), login);
    ASSERT_EQ(later.size(), 1u);
    EXPECT_TRUE(later[0].body.Has("eUy"));
}

// --- at a table

TEST_F(Lobby, ARunningMatchIsResumedInsteadOfTheFirstGame)
{
    GinPlayer player(game);
    game.Start({.isNew = true, .experiments = {{"33", 7}}});
    game.Click("SignIn/Guest");
    game.Wait("TableView");
    EXPECT_EQ(GameController::Instance()->experimentFTUE, 11);
    const auto match = player.Match().id;

    game.Stop(Exit::Kill);
    server.TakeReceived();
    game.Restart();
    game.Wait("TableView");
    game.Run(5);
    EXPECT_EQ(Milestones(server.TakeReceived()).back(), 32)
        << "neither popups nor the first game come between";
    EXPECT_EQ(player.Match().id, match);
    player.ExpectScreenEqualsServer();
}

TEST_F(Lobby, ALoginAtTheTableLeadsThroughTheLobbyAndBack)
{
    GinPlayer player(game);
    StartInLobby();
    player.Join(7);
    player.WaitForTurn();
    LobbyController::Instance()->LoginAfterSessionTimeoutFromGameScene();
    game.Wait("WelcomeOverlay");
    game.Wait("Lobby Canvas");
    game.WaitGone("Lobby Canvas");
    game.Wait("TableView");
    player.PlayMove();
}

TEST_F(Lobby, ALostConnectionIsTriedAgainUntilThePlayerStops)
{
    GinPlayer player(game);
    game.IgnoreErrors("");
    StartInLobby();
    player.Join(7);
    player.WaitForTurn();
    const int port = std::exchange(Deployment::Current().gamePort, 1);
    server.DropConnections();
    game.Wait("DisconnectedPopup/Title", "CONNECTION LOST");
    game.Key(Key::Back);
    game.Run(0.6);
    game.Screenshot("trying");
    game.Wait("DisconnectedPopup/Stop");
    game.Run(12);
    game.Screenshot("still trying");
    Deployment::Current().gamePort = port;
    game.WaitGone("DisconnectedPopup");
    player.PlayMove();

    Deployment::Current().gamePort = 1;
    server.DropConnections();
    game.Click("DisconnectedPopup/Stop");
    game.Wait("Lobby Canvas");
    Deployment::Current().gamePort = port;
    game.Wait("TableView"); // The match still runs, and the login has found it.
    player.PlayMove();
}

TEST_F(Lobby, NewLevelsUnlockEachKindOfTableOnce)
{
    StartInLobby({.level = 10});
    EXPECT_EQ(RummyStateController::Instance()->GetLastLevelBeforePopups(), 10);
    EXPECT_TRUE(LobbyEntry::TablesUnlockedSince(10).empty());
    const auto tables = LobbyEntry::TablesUnlockedSince(1);
    std::set<std::tuple<int, Variant, SubVariant>> kinds;
    for (const auto& table : tables) {
        EXPECT_TRUE(table->m_min_level > 1 && table->m_min_level <= 10) << table->m_id;
        EXPECT_TRUE(kinds.emplace(table->m_buy_in, table->Variant, table->SubVariant).second) << table->m_id;
    }
    EXPECT_GT(kinds.size(), 1u);
}

// --- sign-in services

TEST_F(Lobby, ASignInLinksTheGuestAndIsUsedAtTheNextStart)
{
    StartInLobby({.coins = 777, .testAccounts = true});
    game.Screenshot("guest");
    game.Click("SocialButtons/Google");
    game.Wait("Header/SignedIn", "*Google*");
    game.WaitGone("SocialButtons/Google");
    game.Run(1);
    server.TakeReceived();

    game.Restart();
    WaitForLobby();
    const Json body = To(server.TakeReceived(), login).at(0).body;
    EXPECT_EQ(body["eUy3"].Text(), engine::device::StandInId("Google_user_id.txt"));
    EXPECT_TRUE(body.Has("eUTn3"));
    game.Wait("Header/CoinsText", "777");
    game.Wait("Header/Name", "Rowan");

    // The service no longer knows the account.
    game.CurrentSetup().testAccounts = false;
    game.Restart();
    game.Wait("PlatformsReconnectPopup/Connect", "Sign in with Google");
    game.ExpectError("Google sign-in exception");
    game.Click("PlatformsReconnectPopup/Connect");
    game.Run(2);
    game.Screenshot("reconnect");
    game.Click("PlatformsReconnectPopup/CloseButton");
    game.Restart();
    WaitForLobby();
    game.Run(1);
    EXPECT_FALSE(game.IsVisible("PlatformsReconnectPopup"));
    EXPECT_TRUE(game.IsVisible("SocialButtons/Google"));
}

TEST_F(Lobby, ANewPlayerTakesTheNameOfTheSocialAccount)
{
    game.Start({.isNew = true, .settings = {{"FtueKillSwitch", true}}, .testAccounts = true});
    game.Click("SignIn/Facebook");
    WaitForLobby();
    game.Wait("Header/Name", "Robin");
    EXPECT_FALSE(game.IsVisible("SocialButtons/Facebook"));
    EXPECT_EQ(Account().avatar["n"].Text(), "Robin");

    std::optional<bool> signedOut;
    server.TakeReceived();
    LobbyController::Instance()->FBLogOut(Unowned([&](bool success) { signedOut = success; }));
    game.WaitUntil([&] { return signedOut == true; }, "the sign-out");
    EXPECT_FALSE(To(server.TakeReceived(), login).at(0).body.Has("eUy"));
}

TEST_F(Lobby, SilentServicesHoldNobodyUp)
{
    struct SlowAccounts : engine::device::LocalAccountSignIn {
        void SignInSilently(Answer) override {}
    };
    game.Start();
    const SlowAccounts accounts;
    const ScriptedSocialNetwork network; // signed in, but never tells who
    Preferences::Instance().Set("GoogleID", "7");
    game.ExpectError("Google sign-in exception");
    game.ExpectError("Cannot get FB user details");
    game.Wait("PlatformsReconnectPopup/Connect", "Sign in with Facebook");
    EXPECT_EQ(To(server.TakeReceived(), login).size(), 1u);
}

// --- the account

TEST_F(Lobby, DeletingTheAccountTakesACodeAndTenSeconds)
{
    const auto confirm = [&] {
        PopupManager::Instance()->Show<DeleteAccountPopup>(PopupManager::AddMode::ShowAndRemove);
        game.Run(0.6);
        game.Screenshot("explanation");
        game.Click("DeleteAccountPopup/Delete");
        game.Click("Code/Field");
        game.Type("1");
        game.Run(0.1);
        EXPECT_FALSE(game.CanClick("DeleteAccountPopup/Delete"));
        game.Key(Key::Backspace);
        game.Type(game.Text("Code/Digits"));
        game.Wait("Code/Tick");
        game.Screenshot("code");
        game.Click("DeleteAccountPopup/Delete");
        game.Wait("Countdown/Time", "*9 seconds.");
    };
    StartInLobby();
    confirm();
    game.Run(7);
    game.Screenshot("countdown");
    game.Click("CancelDeletion");
    game.Run(10);
    EXPECT_TRUE(To(server.TakeReceived(), "/api/revokeUser").empty());

    confirm();
    game.Wait("MessagePopup", "*Thank you for playing*", 11);
    game.Run(3.1);
    EXPECT_FALSE(game.IsRunning());
    game.Restart();
    game.Wait("SignIn/Guest");
}

}
