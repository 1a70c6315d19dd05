// The way from the start of the program into the lobby, and back into it after a lost session.
#include "cardGames/account/DeleteAccountPopup.h"
#include "common/popups/PopupManager.h"
#include "support/Scenario.h"

#include "cardGames/contests/ContestCommands.h"
#include "cardGames/lobby/LobbyLife.h"
#include "cardGames/models/ModelManager.h"
#include "cardGames/platform/signIn/SignInProvider.h"
#include "cardGames/quests/QuestCommands.h"
#include "cardGames/services/ServerPlayerStateController.h"
#include "common/base/Deployment.h"
#include "common/comm/CommManager.h"
#include "engine/data/Preferences.h"
#include "engine/device/AccountSignIn.h"
#include "engine/device/StandIn.h"
#include "engine/sound/AudioSource.h"
#include "rummy/match/AccountRefresh.h"
#include "rummy/match/GameController.h"
#include "rummy/models/RummyModelManager.h"
#include "rummy/popups/RummyPopupManager.h"
#include "rummy/services/RummyStateController.h"
#include "rummy/startup/LobbyController.h"
#include "rummy/startup/LobbyEntry.h"
#include "rummy/startup/LoginRoad.h"
#include "rummy/startup/StartupChain.h"
#include "server/World.h"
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

// The list comes by value, because it is filtered in place and handed back; the caller's own list
// stays whole and can be searched for another path.
Requests To(Requests requests, std::string_view path)
{
    std::erase_if(requests, [&](const auto& request) { return request.path != path; });
    return requests;
}

// Reports of one frame travel side by side, so the server may receive them in any order.
std::vector<int> Milestones(const Requests& requests)
{
    std::vector<int> milestones;
    // Repeated numbers are kept, so a milestone that is reported twice makes the comparison with a
    // range fail.
    for (const auto& report : To(requests, "/funnel"))
        milestones.push_back(report.body["eId"].Int());
    std::ranges::sort(milestones);
    return milestones;
}

std::vector<int> Range(int first, int last)
{
    // Both ends belong to the range: 4 to 36 gives 33 numbers. The last must not be more than one
    // below the first, or the size would be negative and turn into a huge number.
    std::vector<int> numbers(size_t(last - first + 1));
    std::iota(numbers.begin(), numbers.end(), first);
    return numbers;
}

// A feature that notes what the lobby tells it.
struct Listener : Owner {
    // Each event adds its word and a space, so the string shows the order as well as the number of
    // calls. The batch handler adds a request of its own to those the lobby sends together, and a
    // success counts as 1, a failure as 0.
    Listener()
    {
        LobbyLife::PlayerChanged.Add(this, [this] { heard += "changed "; });
        LobbyLife::SignedIn.Add(this, [this] { heard += "in "; });
        LobbyLife::LobbyShown.Add(this, [this] { heard += "shown "; });
        LobbyLife::SessionStarted.Add(this, [this] { heard += "started "; });
        LobbyLife::LobbyEntered.Add(this, [this] { heard += "entered "; });
        LobbyLife::BatchRequested.Add(this, [this](LobbyLife::Batch& batch) {
            batch.push_back(QuestCommands::GetQuests().request.Then(
                this, [this](bool success, const Json&) { answers += success; }));
        });
    }

    std::string heard;
    int answers = 0;
};

// --- the main road

TEST_F(Lobby, AFirstStartLeadsAGuestToTheFirstTable)
{
    m_game.Start({.isNew = true});
    m_game.Wait("SignIn/Guest");
    m_game.Screenshot("choices");
    m_game.Click("SignIn/Guest");
    m_game.Wait("SearchingForPlayerPopup");

    const Requests requests = m_server.TakeReceived();
    // A first start reports 1 and then 4 to 36, without 2 and 3. A returning player reports 1 to
    // 33 instead, as the next test shows.
    std::vector<int> expected = Range(4, 36);
    expected.insert(expected.begin(), 1);
    EXPECT_EQ(Milestones(requests), expected);
    // The flag iNu is 1 up to milestone 32 and 0 from 33 on; the comparison yields true or false,
    // which count as 1 and 0 here.
    for (const auto& report : To(requests, "/funnel"))
        EXPECT_EQ(report.body["iNu"].Int(), report.body["eId"].Int() <= 32);
    EXPECT_EQ(Account().avatar["n"].Text(), "Guest");
    EXPECT_EQ(m_game.Log().find(Account().device), std::string::npos) << "the device id is a credential";
}

TEST_F(Lobby, AReturningPlayerIsInTheLobbyWithinThreeSeconds)
{
    m_server.SetDistances({}); // The game's own part is measured.
    m_game.Start({.coins = 4321});
    m_game.Wait("WelcomeOverlay");
    m_game.Run(1.2);
    m_game.Screenshot("progress");
    WaitForLobby();
    EXPECT_LT(Clock::Now(), 3);
    m_game.Wait("Header/CoinsText", "4,321");
    m_game.Run(1);
    EXPECT_EQ(Milestones(m_server.TakeReceived()), Range(1, 33));
    EXPECT_FALSE(PopupManager::Instance()->IsPopupShown());
}

TEST_F(Lobby, TheFirstSoundIsAsLoudAsTheOthers)
{
    m_game.Start();
    const auto sources = engine::FindAll<engine::sound::AudioSource>();
    // Looks directly after the start, before any more time is run, as a volume that is set later
    // would come too late for this sound. The check that follows has to stop the test if nothing
    // plays, because the end of the list can't be dereferenced.
    const auto intro = std::ranges::find_if(sources, [](const auto& source) { return source->IsPlaying(); });
    ASSERT_NE(intro, sources.end());
    EXPECT_EQ((*intro)->Clip()->Name(), "who-starts");
    EXPECT_FLOAT_EQ((*intro)->Volume(), 0.6F);
}

TEST_F(Lobby, WithoutAChoiceThePlayerBecomesAGuest)
{
    m_game.Start({.isNew = true});
    m_game.Wait("SignIn/Guest");
    // Twice 9 seconds pass with a failed sign-in between them, and the choices are still there.
    // Without the new countdown the player would have become a guest during the second 9 seconds.
    // After that, 3 more are enough.
    m_game.Run(9);
    m_game.ExpectError("Google sign-in failed");
    m_game.Click("SignIn/Google");
    m_game.Run(9);
    EXPECT_TRUE(m_game.IsVisible("SignIn/Guest")) << "a failed sign-in starts the countdown again";
    EXPECT_TRUE(To(m_server.TakeReceived(), login).empty());
    WaitForLobby(3);
    EXPECT_EQ(Preferences::Instance().Text("sign_in_provider"), "Guest");
}

TEST_F(Lobby, TheBackKeyAsksBeforeLeaving)
{
    StartInLobby();
    m_game.Key(Key::Back);
    m_game.Click("QuestionPopup/[Stay]");
    m_game.Run(0.5);
    m_game.Key(Key::Back);
    m_game.Click("QuestionPopup/[Leave]");
    m_game.Run(0.1);
    EXPECT_FALSE(m_game.IsRunning());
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
    // The overlay has to be seen first. Before it appears its absence would look like an open
    // lobby, and the function would return 0 at once.
    game.Wait("WelcomeOverlay");
    const auto button = [&]() -> std::string {
        for (const char* path : {"LobbyErrorMessage/OK", "MessagePopup/OK"})
            if (game.CanClick(path))
                return path;
        return "";
    };
    // The bound of five turns an endless chain of messages into a failure instead of a test that
    // hangs. A lobby that opens unaided gives 0, one pressed button gives 1.
    for (int messages = 0; messages < 5; ++messages) {
        game.WaitUntil([&] { return !game.IsVisible("WelcomeOverlay") || !button().empty(); },
                       "the lobby or a message", 100);
        if (button().empty())
            return messages;
        // The server is healed before the button is pressed, so the attempt that the button starts
        // can succeed.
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
    m_game.IgnoreErrors("");
    StartInLobby();
    // Each entry is copied, because the path and the number of failures are filled in below and
    // the table is constant.
    for (auto [name, fault] : faults) {
        SCOPED_TRACE(name);
        // The game is stopped before the faults and the list of requests are cleared; otherwise a
        // late request of the previous round could be counted in this one.
        m_game.Stop();
        m_server.ClearFaults();
        m_server.TakeReceived();
        fault.where = GetParam();
        fault.times = 99;
        m_server.Inject(fault);
        m_game.Restart();
        const int messages = InsistOnLobby(m_game);
        // Without this check a path that is no longer requested would pass, as a fault that hits
        // nothing does no harm.
        EXPECT_FALSE(To(m_server.TakeReceived(), GetParam()).empty()) << "the start makes no such request";
        if (fault.where == login)
            EXPECT_EQ(messages, 1);
        EXPECT_EQ(m_game.Count("Pages/MatchView"), 4);
    }
}

INSTANTIATE_TEST_SUITE_P(
    Lobby, StartupFaults,
    testing::Values("/content/Splash/splash_config.json", "/content/AvatarBundles_2/avatar_bundles_list.json",
                    "/content/AvatarBundles_2/avatar_items_percent.json", "/funnel", login,
                    "/services/clientcache/getAll", "/services/hybrid/login", "/api/getDeckInventory"),
    [](const auto& info) {
        // A test's name may hold just letters, digits and underscores. "/api/login" becomes
        // "_api_login", and cutting the first sign leaves "api_login".
        std::string name = info.param;
        std::ranges::replace_if(name, [](char letter) { return !std::isalnum(letter); }, '_');
        return name.substr(1);
    });

TEST_F(Lobby, AShortOutageIsWaitedOut)
{
    m_game.IgnoreErrors("");
    for (int attempt = 0; attempt < 4 * 3; ++attempt) // each login is sent three times
        m_server.Inject({.where = login, .cut = true});
    m_game.Start();
    // Looks every half second instead of waiting for the lobby alone, so a message that comes and
    // goes on the way is noticed too. Twelve lost requests are four failed logins.
    while (!m_game.IsVisible("Header/Level/Badge") || m_game.IsVisible("WelcomeOverlay")) {
        m_game.Run(0.5);
        ASSERT_FALSE(m_game.IsVisible("MessagePopup"));
    }
}

TEST_F(Lobby, APlayerWithoutStoredValuesIsNotHeldUp)
{
    m_game.IgnoreErrors("ServerPlayerStateController");
    // A success without values and a refusal are both answers. Each must count as fetched, and the
    // limit of 4 seconds leaves no room for a long wait for something better.
    for (const char* reply : {R"({"getAll":{"sts":"S"}})", R"({"getAll":{"sts":"F","eNr":5}})"}) {
        m_server.Inject({.where = "/services/clientcache/getAll", .reply = reply});
        m_game.IsRunning() ? m_game.Restart() : m_game.Start();
        const double start = Clock::Now();
        WaitForLobby();
        EXPECT_LT(Clock::Now(), start + 4) << reply;
        EXPECT_TRUE(ServerPlayerStateController::Instance()->ServerCacheFetched()) << reply;
    }
}

TEST_F(Lobby, KnowsWhatThePlayerHasSeenAlsoIfTheFirstAnswerIsLost)
{
    m_game.IgnoreErrors("");
    for (server::Fault fault : {server::Fault{.status = 503}, server::Fault{.reply = "<html>"}}) {
        fault.where = "/services/clientcache/getAll";
        fault.times = 3; // as often as the request is sent
        m_server.Inject(fault);
        if (m_game.IsRunning())
            m_game.Restart();
        else
            m_game.Start({.level = 8, .features = {"missions"}});
        WaitForLobby();
        m_game.Run(5);
        // The three failures use up all sendings of the first request, so the values can only come
        // from a later one. Until then the game must not take the missing answer for a player who
        // has seen nothing, or the introduction to the missions would open.
        EXPECT_TRUE(ServerPlayerStateController::Instance()->ServerCacheFetched());
        EXPECT_FALSE(m_game.IsVisible("DailyMissionLobbyFTUE"));
    }
}

// Only a login brings the level, and without it most features would be closed.
TEST_F(Lobby, ALoginThatCannotBeReadWholeIsRepeated)
{
    using Change = std::function<void(Json&)>;
    // One change makes the level unreadable, the other takes it away. Either way the rest of the
    // login is in order, so it is the level alone that must cause the repetition.
    const Change changes[] = {
        [](Json& reply) { reply.Set("plr", Json(reply["plr"]).Set("lel", "ZZ")); },
        [](Json& reply) { reply.Set("plr", Json(reply["plr"]).Remove("lel")); },
    };
    m_game.IgnoreErrors("");
    StartInLobby({.level = 20, .features = {"piggy"}});
    for (const Change& change : changes) {
        SCOPED_TRACE(&change - changes);
        m_game.Stop();
        m_server.Inject({.where = login, .change = [&](const std::string& honest) {
                             Json answer = Json::Parse(honest);
                             Json reply = answer["login"];
                             change(reply);
                             return answer.Set("login", reply).Write();
                         }});
        m_game.Restart();
        WaitForLobby();
        // The spoilt answer held no usable level, so the 20 proves that a further login was made
        // and its answer used. The piggy bank and the shop show that the features were opened with
        // it.
        EXPECT_EQ(m_game.Text("Header/Level/Badge"), "20");
        m_game.Wait("PiggyHeaderView");
        m_game.Click("BuyCoins");
        m_game.Wait("CashierItem2/Button");
        m_game.Key(Key::Back);
        m_game.WaitGone("IMSCashierPopup");
    }
}

TEST_F(Lobby, WithoutAServerThePlayerIsToldAndCanTryAgain)
{
    m_game.IgnoreErrors("");
    // A start without a scene is enough to learn the name of the setting that holds the server's
    // address. The real start then gets an address at which nothing answers.
    m_game.Start({.scene = ""});
    const Deployment deployment = Deployment::Current();
    m_game.Stop();
    m_game.CurrentSetup() = {.settings = {{deployment.mainBackend.prodUrlConfigKey, "http://127.0.0.1:1"}}};
    for (const char* file : {"Splash/splash_config.json", "FakeGoods/fake_goods_files.json",
                             "Popups/V4/popups_bundles_list.json", "AvatarBundles_2/avatar_bundles_list.json",
                             "AvatarBundles_2/avatar_items_percent.json"})
        m_server.Inject({.where = std::string("/content/") + file, .times = 999, .cut = true});
    m_game.Restart();
    // After two presses of the button the message must appear a third time, so an attempt doesn't
    // use up the chance of another.
    for (int attempt = 1; attempt <= 2; ++attempt) {
        m_game.Wait("MessagePopup/OK", "Try again");

        m_game.Run(0.6);
        m_game.Screenshot("login");
        m_game.Click("MessagePopup/OK");
        m_game.WaitGone("MessagePopup");
    }
    m_game.Wait("MessagePopup/OK", "Try again");
}

// The answer also comes when a running match takes the player away from the message.
TEST_F(Lobby, TheFourthMissingFileIsReportedToThePlayer)
{
    constexpr const char* lastFile = "/content/Popups/V4/popups_bundles_list.json";
    for (const bool isLeft : {false, true}) {
        SCOPED_TRACE(isLeft);
        m_game.ExpectError("Cannot load remote config");
        m_game.IgnoreErrors("is no number with a file");
        for (const char* file :
             {"/content/FakeGoods/fake_goods_files.json", "/content/AlbumFooter/album_footer_files.json",
              "/content/AlbumsArchive/albums_archive_files.json", lastFile})
            m_server.Inject({.where = file, .status = 404});
        isLeft ? m_game.Restart() : m_game.Start();
        m_game.Wait("LobbyErrorMessage/OK");
        m_game.Screenshot("message");
        // The requests made up to the message are thrown away here, so the single request expected
        // at the end is the one that follows the player's answer.
        m_server.TakeReceived();
        // Destroying the message stands for its being taken away unanswered. The start must go on
        // just as after a click and ask for the last file once more, or it would wait for an
        // answer that can't come.
        if (isLeft)
            m_game.Find("LobbyErrorMessage")->Destroy();
        else
            m_game.Click("LobbyErrorMessage/OK");
        WaitForLobby();
        m_game.Run(1);
        EXPECT_FALSE(m_game.IsVisible("LobbyErrorMessage/OK"));
        EXPECT_EQ(To(m_server.TakeReceived(), lastFile).size(), 1u);
    }
}

TEST_F(Lobby, ALinksBonusCodeSurvivesAFailedLoginAndIsSentOnce)
{
    // The first login is refused, the second is made when the message is answered, and the third
    // comes from showing the welcome overlay again.
    m_server.Inject({.where = login, .reply = R"({"login":{"sts":"F","eNr":17}})"});
    m_game.Start({.link = "marrowfell://open?bc=SECRET&mesID=7"});
    EXPECT_EQ(InsistOnLobby(m_game), 1);
    StartupChain::Instance()->ShowWelcomeOverlay();
    WaitForLobby();

    std::string codes;
    for (const auto& request : To(m_server.TakeReceived(), login))
        codes += request.body["bTn"].Text("none") + request.body["mId"].Text() + " ";
    // The first two logins carry the code and the message id, "SECRET" and "7". The third has
    // neither, which reads as "none" and an empty text. So the code is kept after a refusal and
    // dropped after the login that succeeded.
    EXPECT_EQ(codes, "SECRET7 SECRET7 none ");
    EXPECT_EQ(m_game.Log().find("SECRET"), std::string::npos);
}

// The servers may also be away for a while, and the player may have been in the lobby.
TEST_F(Lobby, OpensByItselfAfterMaintenance)
{
    m_game.IgnoreErrors("");
    for (const bool isInLobby : {false, true}) {
        SCOPED_TRACE(isInLobby);
        m_server.SetMaintenance(true);
        if (isInLobby)
            LoginRoad::Instance()->ContinueLogin(); // as after a lost session
        else
            m_game.Start();
        m_game.Wait("MaintenancePopup");
        m_game.Run(20);
        m_game.Screenshot("maintenance");
        // Logins that are lost altogether, not answered with a maintenance notice, must not end
        // the waiting either: the popup is still there 30 seconds later.
        m_server.Inject({.where = login, .times = 3, .cut = true});
        m_game.Run(30);
        EXPECT_TRUE(m_game.IsVisible("MaintenancePopup"));
        if (isInLobby) // Another request has failed meanwhile.
            RummyPopupManager::Instance()->ShowForceDisconnectedPopup(
                common::Command::Reason::SGDFullMaintenance);
        m_server.SetMaintenance(false);
        // Nobody presses anything. The game has to notice by itself that the maintenance is over
        // and close every popup, also the one that the failed request added.
        m_game.WaitUntil([] { return !PopupManager::Instance()->IsPopupShown(); }, "the way in", 40);
        WaitForLobby();
        m_server.TakeReceived();
        // A timer that went on asking would show up in these 70 seconds as another login or as a
        // popup.
        m_game.Run(70);
        EXPECT_FALSE(PopupManager::Instance()->IsPopupShown());
        EXPECT_TRUE(To(m_server.TakeReceived(), login).empty());
    }
}

TEST_F(Lobby, ABanEndsTheStart)
{
    m_game.Start();
    m_server.Change(app::Driver::playerId, [](server::Player& player) { player.isBanned = true; });
    m_game.Restart();
    m_game.Wait("BanUserPopup/Title", "Your account");
    m_game.Key(Key::Back);
    m_game.Click("BanUserPopup/Support");
    m_game.Run(1);
    m_game.Screenshot("ban");
    // Neither the Back key nor the way to the support closes the notice, and the overlay stays
    // behind it, so there is no path into the lobby.
    EXPECT_TRUE(m_game.IsVisible("BanUserPopup") && m_game.IsVisible("WelcomeOverlay"));
    EXPECT_FALSE(m_game.IsVisible("BanUserPopup/CloseButton"));
    ASSERT_EQ(m_game.OpenedAddresses().size(), 1U);
    EXPECT_TRUE(m_game.OpenedAddresses().back().ends_with("?v=1&plt=2")) << "Nobody has signed in here.";

    const auto ban = [this](bool isBanned) {
        m_server.Change(app::Driver::playerId, [=](server::Player& player) { player.isBanned = isBanned; });
        m_game.Restart();
    };
    // One login without the ban lets the game learn who the player is. The address of the support
    // then contains the player's id, which was absent the first time.
    ban(false);
    WaitForLobby();
    ban(true);
    m_game.Click("BanUserPopup/Support");
    EXPECT_NE(m_game.OpenedAddresses().back().find(Format("&uid={0}&", app::Driver::playerId)),
              std::string::npos);
}

// --- a second login

TEST_F(Lobby, ANewerVersionIsAnnouncedBeforeTheLogin)
{
    // The version is packed into one number, three digits for each of the lower parts: 9 *
    // 1,000,000 + 1 * 1,000 + 2 is shown as 9.1.2.
    m_game.Start({.settings = {{"LatestVersion", 9'001'002}}});
    m_game.Wait("NewVersionPopup/Cancel");
    m_game.Wait("NewVersionPopup/Body", "*Version 9.1.2*");
    m_game.Screenshot("offered");
    EXPECT_TRUE(To(m_server.TakeReceived(), login).empty());
    m_game.Click("NewVersionPopup/Cancel");
    WaitForLobby();

    m_server.TakeReceived();
    // The setting is read at the next start, hence the restart. The notice must then have no
    // Cancel button, and the Back key must not replace it.
    m_game.CurrentSetup().settings["ForceUpdate"] = true;
    m_game.Restart();
    m_game.Click("NewVersionPopup/Update");
    m_game.Screenshot("required");
    m_game.Key(Key::Back);
    m_game.Run(5);
    EXPECT_TRUE(m_game.IsVisible("NewVersionPopup"));
    EXPECT_FALSE(m_game.IsVisible("NewVersionPopup/Cancel"));
    EXPECT_TRUE(m_game.OpenedAddresses().back().starts_with(m_server.Deployment()["storeUrl"].Text()));
    EXPECT_TRUE(To(m_server.TakeReceived(), login).empty()) << "nobody gets past a required update";
}

// A long absence closes all popups.
TEST_F(Lobby, TheNoticeOfANewerVersionHoldsNobodyUpAfterALongAbsence)
{
    m_game.Start({.settings = {{"LatestVersion", 9'001'002}}});
    m_game.Wait("NewVersionPopup");
    // The offered update is closed by the absence without an answer, and the start has to go on as
    // if it had been declined. A required one must be on the screen again after the same absence,
    // still without a login.
    m_game.Sleep(600);
    WaitForLobby();

    m_game.CurrentSetup().settings["ForceUpdate"] = true;
    m_game.Restart();
    m_game.Wait("NewVersionPopup");
    m_server.TakeReceived();
    m_game.Sleep(600);
    m_game.Run(5);
    m_game.Click("NewVersionPopup/Update");
    EXPECT_TRUE(To(m_server.TakeReceived(), login).empty());
}

TEST_F(Lobby, ALostSessionRunsTheChainAgainAndNothingTwice)
{
    Listener feature;
    // Checks one complete way into the lobby and leaves everything empty for the next: the
    // requests are taken, and the feature's notes are swapped for blank ones. It returns the
    // milestones, which differ between the occasions.
    const auto expectOneLogin = [&](const char* occasion) {
        m_game.Wait("WelcomeOverlay");
        WaitForLobby();
        m_game.Run(1);
        const Requests requests = m_server.TakeReceived();
        EXPECT_EQ(To(requests, login).size(), 1u) << occasion;
        // The order is part of the check. "changed" must be missing, since it is the same player
        // who comes back.
        EXPECT_EQ(std::exchange(feature.heard, ""), "in shown started entered ") << occasion;
        EXPECT_EQ(std::exchange(feature.answers, 0), 1) << occasion;
        EXPECT_FALSE(PopupManager::Instance()->IsPopupShown()) << occasion;
        return Milestones(requests);
    };
    const auto stayAway = [&](double seconds) {
        m_game.Minimise();
        m_game.Skip(seconds);
        m_game.Restore();
    };
    m_game.Start();
    expectOneLogin("the start");

    // The session outlasts an absence of 290 seconds but not one of 301, so the two calls enclose
    // the limit.
    stayAway(290);
    m_game.Run(1);
    EXPECT_FALSE(m_game.IsVisible("WelcomeOverlay"));
    stayAway(301);
    // The way through the chain is the same as at the start, but no milestone is reported a second
    // time.
    EXPECT_EQ(expectOneLogin("a time-out"), std::vector<int>());

    m_server.EndSessions();
    // The game learns that its session is over from the answer to some request, so one is sent
    // here.
    CommManager::Instance()->SendRequest(ContestCommands::GetContestAwards().request);
    m_game.Wait("DisconnectPopup/Message", "*another device*");
    m_game.Click("DisconnectPopup/[Reconnect]");
    expectOneLogin("a sign-in elsewhere");

    m_game.Skip(3700);
    m_game.Wait("MessagePopup", "*away for a while*");
}

// A lost answer leads to another sign-in, which must not claim the same again.
TEST_F(Lobby, OpensWhileNoClaimSucceeds)
{
    m_game.IgnoreErrors("claimBonus");
    m_game.Start({.level = 5});
    // Two kinds of link and four kinds of failure make eight starts.
    for (const std::string link : {"bc=marrowfell", "iNTn=friend"})
        for (const server::Fault& answer :
             {server::Fault{.status = 500}, server::Fault{.reply = "?"},
              server::Fault{.reply = R"({"claimBonus":{"sts":"F","eNr":5002}})"},
              server::Fault{.reply = R"({"claimBonus":{"sts":"F","eNr":802}})"}}) {
            SCOPED_TRACE(link + " " + answer.reply.value_or("500"));
            // A policy instead of a counted fault, so that no claim succeeds however often it is
            // repeated.
            m_server.SetFaultPolicy([&](std::string_view where, std::string_view) {
                return where == "/api/claimBonus" ? std::optional(answer) : std::nullopt;
            });
            m_game.CurrentSetup().link = "marrowfell://open?" + link;
            m_game.Restart();
            m_server.TakeReceived();
            m_game.Run(40);
            const Requests requests = m_server.TakeReceived();
            EXPECT_FALSE(To(requests, "/api/claimBonus").empty());
            // A second login is allowed, as a lost answer leads to one. More would mean that each
            // sign-in claims again, fails again and so causes the next.
            EXPECT_LE(To(requests, login).size(), 2U);
            EXPECT_FALSE(PopupManager::Instance()->IsPopupShown());
            EXPECT_FALSE(m_game.IsVisible("WelcomeOverlay"));
        }
    // The policy refers to the loop's variable and must not stay in force once the loop is over.
    m_server.SetFaultPolicy({});
}

TEST_F(Lobby, ASessionThatEndsDuringTheSignInIsOpenedAgain)
{
    m_server.Inject({.where = "/services/clientcache/getAll", .status = 401});
    m_game.IgnoreErrors("client cache");
    m_game.Start({.level = 20, .features = {"piggy"}});
    m_game.WaitGone("WelcomeOverlay");
    m_game.Run(2);
    m_game.Click("DisconnectPopup/[Reconnect]");
    m_game.Wait("PiggyHeaderView");

    // This time the login itself is turned away, and before it was a request that follows a
    // successful login. Both have to end at the same popup, and the piggy bank shows that the new
    // login opened the features.
    m_server.Inject({.where = login, .status = 401});
    m_game.Restart();
    m_game.Click("DisconnectPopup/[Reconnect]");
    m_game.Wait("PiggyHeaderView");
}

TEST_F(Lobby, ASignInThatTakesLongSaysThatItWaits)
{
    m_server.Inject({.where = login, .delay = 20s});
    m_game.Start();
    m_game.Wait("Loading/Waiting", 15);
    WaitForLobby();
}

TEST_F(Lobby, LoginsDoNotOverlap)
{
    m_server.Inject({.where = login, .delay = 5s});
    m_game.Start({.testAccounts = true});
    m_game.Run(4);
    // The first login needs 5 seconds and is still on its way after 4. Neither of the two calls
    // may send another beside it.
    LoginRoad::Instance()->ContinueLogin();
    LoginRoad::Instance()->FacebookLogin({}, false, false);
    m_game.Run(1);
    EXPECT_EQ(To(m_server.TakeReceived(), login).size(), 1u);
    WaitForLobby();
    const Requests later = To(m_server.TakeReceived(), login);
    // One login follows the first, and it carries the social account. The wish for it was kept
    // while the first was running, and the plain repetition caused no login of its own.
    ASSERT_EQ(later.size(), 1u);
    EXPECT_TRUE(later[0].body.Has("eUy"));
}

// --- at a table

TEST_F(Lobby, ARunningMatchIsResumedInsteadOfTheFirstGame)
{
    GinPlayer player(m_game);
    m_game.Start({.isNew = true, .experiments = {{"33", 7}}});
    m_game.Click("SignIn/Guest");
    m_game.Wait("TableView");
    EXPECT_EQ(GameController::Instance()->experimentFTUE, 11);
    const auto match = player.Match().id;

    // The program is killed, so it has no chance to leave the match in good order, and the server
    // goes on with it.
    m_game.Stop(Exit::Kill);
    m_server.TakeReceived();
    m_game.Restart();
    m_game.Wait("TableView");
    m_game.Run(5);
    // The list is sorted, so the last number is the highest. A first start goes on to 36 and a
    // stay in the lobby reaches 33, while a resumed match ends at 32.
    EXPECT_EQ(Milestones(m_server.TakeReceived()).back(), 32)
        << "neither popups nor the first game come between";
    EXPECT_EQ(player.Match().id, match);
    player.ExpectScreenEqualsServer();
}

TEST_F(Lobby, ALoginAtTheTableLeadsThroughTheLobbyAndBack)
{
    GinPlayer player(m_game);
    StartInLobby();
    player.Join(7);
    for (const bool hasTransition : {true, false}) {
        SCOPED_TRACE(hasTransition);
        m_game.CurrentSetup().settings["TransitionSceneActive"] = hasTransition;
        m_game.Restart();
        player.WaitForTurn();
        m_server.TakeReceived();
        LobbyController::Instance()->LoginAfterSessionTimeoutFromGameScene();
        m_game.Wait("WelcomeOverlay");
        // The lobby has to appear and go again before the table is awaited; otherwise the table
        // that was there before the login could be taken for the resumed one.
        m_game.Wait("Lobby Canvas");
        m_game.WaitGone("Lobby Canvas");
        m_game.Wait("TableView");
        player.PlayMove();
        EXPECT_TRUE(To(m_server.TakeReceived(), "/api/saveLog").empty()) << "nothing has crashed";
    }
}

TEST_F(Lobby, ANewPlayerWithoutAnOpponentGetsIntoTheLobby)
{
    m_game.IgnoreErrors("");
    // The replies stay empty for the whole search, so it has to end by itself, within the 120
    // seconds that the next click allows.
    m_server.Inject({.where = "C1", .times = 99, .reply = ""});
    m_game.Start({.isNew = true});
    m_game.Click("SignIn/Guest");
    m_game.Click("DisconnectPopup/[Back to the lobby]", 120);
    m_game.Wait("WelcomeOverlay");
    WaitForLobby();
    m_game.Run(3);
    EXPECT_FALSE(m_game.IsVisible("SearchingForPlayerPopup"));
    m_server.ClearFaults();
    // The failed search must leave nothing behind that would block a table chosen by hand.
    m_game.Click("Pages/regular/Table1");
    m_game.Wait("TableView", 60);
}

TEST_F(Lobby, ALostConnectionIsTriedAgainUntilThePlayerStops)
{
    GinPlayer player(m_game);
    m_game.IgnoreErrors("");
    StartInLobby();
    player.Join(7);
    player.WaitForTurn();
    // The port is swapped for one on which no game server answers, and the open connections are
    // cut after that. In the other order the game could be connected again before the swap. The
    // old port is kept to end the outage.
    const int port = std::exchange(Deployment::Current().gamePort, 1);
    m_server.DropConnections();
    m_game.Wait("DisconnectedPopup/Title", "No connection");
    m_game.Key(Key::Back);
    m_game.Run(0.6);
    m_game.Screenshot("trying");
    m_game.Wait("DisconnectedPopup/Message", "Still trying.*");
    m_game.Run(12);
    m_game.Screenshot("still trying");
    EXPECT_FALSE(m_game.IsVisible("DisconnectedPopup/Stop")) << "It could cost the match.";
    Deployment::Current().gamePort = port;
    m_game.WaitGone("DisconnectedPopup");
    player.PlayMove();

    Deployment::Current().gamePort = 1;
    m_server.DropConnections();
    // The button is absent 12 seconds into the first outage but has to come within 95 in the
    // second. After stopping, the player lands in the lobby and is told about the time that ran
    // out in the meantime.
    m_game.Click("DisconnectedPopup/Stop", 95);
    m_game.Wait("Lobby Canvas");
    Deployment::Current().gamePort = port;
    m_game.Wait("AutoMessagePopup", "Your extra time is used up*", 60);
}

TEST_F(Lobby, NewLevelsUnlockEachKindOfTableOnce)
{
    StartInLobby({.level = 10});
    EXPECT_EQ(RummyStateController::Instance()->GetLastLevelBeforePopups(), 10);
    // The given level itself is not included: a player of level 10 has nothing new since 10, and
    // from 1 on the tables of the levels 2 to 10 count.
    EXPECT_TRUE(LobbyEntry::TablesUnlockedSince(10).empty());
    const auto tables = LobbyEntry::TablesUnlockedSince(1);
    std::set<std::tuple<int, Variant, SubVariant>> kinds;
    for (const auto& table : tables) {
        EXPECT_TRUE(table->minLevel > 1 && table->minLevel <= 10) << table->id;
        // The set refuses a combination of stake, variant and subvariant that it already holds, so
        // two tables of one kind fail here. The last check makes sure that the loop had something
        // to look at.
        EXPECT_TRUE(kinds.emplace(table->buyIn, table->variant, table->subVariant).second) << table->id;
    }
    EXPECT_GT(kinds.size(), 1u);
}

TEST_F(Lobby, TheTablesOfALevelThatALaterLoginBringsAreAnnounced)
{
    StartInLobby({.level = 4});
    m_game.Run(2);
    // The level rises on the server alone. The game gets to know it with the login that the next
    // line sets off, and compares it with the 4 it had before.
    m_server.Change(app::Driver::playerId, [](server::Player& player) { player.level = 10; });
    StartupChain::Instance()->ShowWelcomeOverlay();
    m_game.Wait("OverlayTableUnlocked");
}

// --- sign-in services

TEST_F(Lobby, ASignInLinksTheGuestAndIsUsedAtTheNextStart)
{
    StartInLobby({.coins = 777, .testAccounts = true});
    m_game.Screenshot("guest");
    m_game.Click("SocialButtons/Google");
    m_game.Wait("Header/SignedIn", "*Google*");
    m_game.WaitGone("SocialButtons/Google");
    m_game.Run(1);
    m_server.TakeReceived();

    m_game.Restart();
    WaitForLobby();
    // Access by at() ends the test with an exception if there was no login, where the plain index
    // would read beyond the list.
    const Json body = To(m_server.TakeReceived(), login).at(0).body;
    EXPECT_EQ(body["eUy3"].Text(), engine::device::StandInId("Google_user_id.txt"));
    EXPECT_TRUE(body.Has("eUTn3"));
    m_game.Wait("Header/CoinsText", "777");
    m_game.Wait("Header/Name", "Rowan");

    // The service no longer knows the account.
    m_game.CurrentSetup().testAccounts = false;
    m_game.Restart();
    m_game.Wait("PlatformsReconnectPopup/Connect", "Sign in with Google");
    m_game.ExpectError("Google sign-in failed");
    m_game.Click("PlatformsReconnectPopup/Connect");
    m_game.Wait("MessagePopup/OK");
    m_game.Run(1);
    // The key is meant for the message on top. If the popup behind it received it as well, that
    // would count as declining and the game would forget the Google account.
    m_game.Key(Key::Back);
    m_game.WaitGone("MessagePopup");
    m_game.Run(2);
    m_game.Screenshot("reconnect");
    EXPECT_TRUE(cardGames::SignIns::WasSignedInWith(cardGames::SignInProvider::Google))
        << "the key has declined nothing behind the message";
    // Closing the popup itself does decline: the next start asks no more, and the button in the
    // lobby offers the sign-in again.
    m_game.Click("PlatformsReconnectPopup/CloseButton");
    m_game.Restart();
    WaitForLobby();
    m_game.Run(1);
    EXPECT_FALSE(m_game.IsVisible("PlatformsReconnectPopup"));
    EXPECT_TRUE(m_game.IsVisible("SocialButtons/Google"));
}

TEST_F(Lobby, ASignInMayOpenAnotherPlayerAndSaysSo)
{
    StartInLobby({.coins = 777, .testAccounts = true});
    const int other = m_server.CreateAccount("another device", {.coins = 4321});
    m_server.Grant(other, Json::Parse(R"([{"gTe": "CD", "id": "2"}])"));
    m_server.Change(other, [](server::Player& account) {
        account.identities.push_back("eUy3:" + engine::device::StandInId("Google_user_id.txt"));
        account.avatar.Set("n", "Wanda");
        account.records["decks"].Set("preferred", "2");
    });
    // The answer is held back for 5 seconds and the lobby is tried after 3, in the middle of the
    // change of players. A table entered at that moment would be entered by the player who is
    // about to be replaced.
    const auto expectBlocked = [&](const char* request, const std::function<void()>& act) {
        m_server.Inject({.where = request, .delay = 5s});
        act();
        m_game.Run(3);
        EXPECT_FALSE(m_game.CanClick("OpenMenu")) << request;
        EXPECT_FALSE(m_game.CanClick("Pages/regular/Table1")) << request;
    };
    expectBlocked(login, [&] { m_game.Click("SocialButtons/Google"); });
    m_game.Wait("MessagePopup", "You are now playing as Wanda.*sign out*");
    Save("other-player");
    m_game.Click("MessagePopup/OK");
    m_game.Wait("Header/CoinsText", "4,321");

    const auto signOut = [&] {
        m_game.Click("OpenMenu");
        m_game.Click("Entries/Settings");
        m_game.Click("GoogleRow/Google");
        m_game.Click("QuestionPopup/Yes");
    };
    expectBlocked("/services/hybrid/login", signOut);
    // Signing out leads back to the device's own player, whose 777 coins were untouched by the
    // visit to the other account.
    m_game.Wait("Header/CoinsText", "777");
    WaitForLobby();
    m_game.Run(2);
    EXPECT_FALSE(PopupManager::Instance()->IsPopupShown());
}

server::Fault Refusal(int error, int times = 1)
{
    // The number is put between two pieces of text, so error 5 gives
    // {"login":{"sts":"F","eNr":5}}. One refusal hits a single login and lets the next pass; a
    // high count also covers the repetitions.
    return {.where = login,
            .times = times,
            .reply = R"({"login":{"sts":"F","eNr":)" + std::to_string(error) + "}}"};
}

TEST_F(Lobby, ARefusedAccountLeavesTheWayToTheDevicesPlayer)
{
    StartInLobby({.coins = 777, .testAccounts = true});
    for (const auto& [error, notice] : {std::pair{1, "*with Google can't be opened*"},
                                        {serverError::userBanned, "*with Google is closed*"}}) {
        SCOPED_TRACE(error);
        // One refusal only, so the login of the device's own player that follows goes through.
        m_server.Inject(Refusal(error));
        m_game.Click("SocialButtons/Google");
        m_game.Wait("MessagePopup", notice);
        EXPECT_FALSE(m_game.IsVisible("Header/SignedIn"));
        Save(Format("refused-{0}", error));
        m_game.Click("MessagePopup/OK");
        // The lobby must look the same at once and after a restart. If the refused account were
        // still stored, the next start would present it again.
        for (const bool isNextStart : {false, true}) {
            if (isNextStart)
                m_game.Restart();
            WaitForLobby();
            m_game.Wait("Header/CoinsText", "777");
            m_game.Wait("SocialButtons/Google");
            m_game.Run(2);
            EXPECT_FALSE(PopupManager::Instance()->IsPopupShown());
        }
    }
    // An attempt whose answer was lost has succeeded.
    m_server.Inject(Refusal(serverError::duplicateCommand, 99));
    m_game.Click("SocialButtons/Google");
    m_game.Wait("MessagePopup/[Try again]", 20);
    m_server.ClearFaults();
    m_game.Click("MessagePopup/[Try again]");
    m_game.Run(5);
    EXPECT_FALSE(m_game.IsVisible("SocialButtons/Google"));
    EXPECT_FALSE(PopupManager::Instance()->IsPopupShown());
}

TEST_F(Lobby, ARefusedGuestFindsTheSignInServicesAgain)
{
    StartInLobby({.coins = 777, .testAccounts = true});
    m_server.Change(m_server.CreateAccount("another device", {.coins = 4321}), [](server::Player& other) {
        other.identities.push_back("eUy3:" + engine::device::StandInId("Google_user_id.txt"));
    });
    for (const int error : {5, serverError::userBanned}) {
        SCOPED_TRACE(error);
        m_server.Inject(Refusal(error, 99));
        m_game.Restart();
        // The notice of a ban has no way out, so the test starts the program again, with the
        // refusal still in force. In both cases the choices have to come back, because the guest
        // account can't be opened.
        if (error == serverError::userBanned) {
            m_game.Wait("BanUserPopup");
            m_game.Restart();
        } else {
            m_game.Wait("MessagePopup", "The server has refused to sign you in.*");
            Save("refused");
            m_game.Click("MessagePopup/OK");
        }
        m_game.Wait("SignIn/Google");
        m_server.ClearFaults();
    }
    m_game.Click("SignIn/Google");
    m_game.Wait("Header/CoinsText", "4,321");
}

TEST_F(Lobby, AServerThatCannotSaveKeepsThePlayerSignedIn)
{
    m_game.Start({.isNew = true, .testAccounts = true});
    m_server.Change(m_server.CreateAccount("another device", {.coins = 4321}), [](server::Player& other) {
        other.identities.push_back("eUy3:" + engine::device::StandInId("Google_user_id.txt"));
    });
    m_game.Click("SignIn/Google");
    m_game.Wait("Header/CoinsText", "4,321");
    m_server.Inject(Refusal(serverError::cannotSave));
    m_game.Restart();
    m_game.Wait("MessagePopup", "*can't save*");
    m_game.Click("MessagePopup/OK");
    // This error is about the server and not about the account, so the stored sign-in must stay. A
    // fall back to the device's own player would show other coins.
    m_game.Wait("Header/CoinsText", "4,321");
}

// The network has forgotten the player, but Google has not.
TEST_F(Lobby, OneLostServiceLeavesTheOtherInUse)
{
    m_game.Start();
    // Neither this nor the next object is mentioned again: it is enough that they exist, so they
    // have to live until the test ends.
    const engine::device::LocalAccountSignIn accounts{{{.userId = "7"}}};
    const ScriptedSocialNetwork network; // signed in, but never tells who
    Preferences::Instance().Set("GoogleID", "7");
    m_game.ExpectError("Cannot get FB user details");
    m_game.Click("PlatformsReconnectPopup/CloseButton", 60);
    EXPECT_EQ(Preferences::Instance().Text("sign_in_provider"), "Google");
    EXPECT_FALSE(m_game.IsVisible("SocialButtons/Google"));
}

TEST_F(Lobby, AFirstSignInOutlastsAShortOutageWithoutAWord)
{
    // Three failures are all the sendings of one login, so the game has to make another by itself
    // to get to the table.
    m_server.Inject({.where = "/api/login", .times = 3, .status = 503});
    m_game.Start({.isNew = true, .testAccounts = true});
    m_game.Click("SignIn/Google");
    m_game.Wait("SearchingForPlayerPopup");
}

TEST_F(Lobby, AFirstSignInThatIsInterruptedIsNotForgotten)
{
    m_game.Start({.isNew = true, .testAccounts = true});
    m_server.Change(m_server.CreateAccount("another device", {.coins = 4321}), [](server::Player& other) {
        other.identities.push_back("eUy3:" + engine::device::StandInId("Google_user_id.txt"));
    });
    m_server.Inject({.where = "/api/login", .delay = 20s});
    m_game.Click("SignIn/Google");
    m_game.Run(2); // until all is on disk
    // The login is still waiting for its answer when the program is killed. The choice of Google
    // must have been stored before that answer, or the next start would show the choices again.
    m_game.Restart(Exit::Kill);
    m_game.Wait("Header/CoinsText", "4,321");
}

TEST_F(Lobby, ANewPlayerTakesTheNameOfTheSocialAccount)
{
    m_game.Start({.isNew = true, .settings = {{"FtueKillSwitch", true}}, .testAccounts = true});
    m_game.Click("SignIn/Facebook");
    WaitForLobby();
    m_game.Wait("Header/Name", "Robin");
    EXPECT_FALSE(m_game.IsVisible("SocialButtons/Facebook"));
    EXPECT_EQ(Account().avatar["n"].Text(), "Robin");

    // Stays empty until the answer comes, so the wait can tell a missing answer from a sign-out
    // that failed; neither equals true.
    std::optional<bool> signedOut;
    m_server.TakeReceived();
    LoginRoad::Instance()->FBLogOut(Unowned([&](bool success) { signedOut = success; }));
    m_game.WaitUntil([&] { return signedOut == true; }, "the sign-out");
    EXPECT_FALSE(To(m_server.TakeReceived(), login).at(0).body.Has("eUy"));
}

TEST_F(Lobby, OthersSeeOnlyTheGivenNameFromASignInService)
{
    StartInLobby();
    // The account has a full name and a given name of two words. The surname must not appear at
    // all, and the given name is cut after its first word.
    const engine::device::LocalAccountSignIn accounts{
        {{.userId = "7", .displayName = "Christopher Montgomery", .givenName = "Christopher Bartholomew"}}};
    m_game.Click("SocialButtons/Google");
    m_game.Wait("Header/Name", "Christopher"); // as far as a nickname can hold it
    m_game.WaitUntil([&] { return Account().avatar["n"].Text() == "Christopher"; }, "the name");
}

TEST_F(Lobby, SilentServicesHoldNobodyUp)
{
    struct SlowAccounts : engine::device::LocalAccountSignIn {
        // Takes the question and drops it, so the game has to give up by its own clock.
        void SignInSilently(Answer) override {}
    };
    m_game.Start();
    const SlowAccounts accounts;
    const ScriptedSocialNetwork network; // signed in, but never tells who
    Preferences::Instance().Set("GoogleID", "7");
    m_game.ExpectError("Google sign-in failed");
    m_game.ExpectError("Cannot get FB user details");
    m_game.Wait("PlatformsReconnectPopup/Connect", "Sign in with Facebook");
    EXPECT_EQ(To(m_server.TakeReceived(), login).size(), 1u);
}

// The player may have closed its window.
struct SlowAccounts : engine::device::LocalAccountSignIn {
    void SignIn(Answer answer) override { windows.push_back(std::move(answer)); }
    // Silent attempts join the same list, so a test sees how often the game has asked at all and
    // can answer those attempts too.
    void SignInSilently(Answer answer) override { SignIn(std::move(answer)); }
    // Answers the oldest question and leaves it in the list. At least one must have been asked
    // before, as the front of an empty list is undefined.
    void Arrive() { windows.front()({.account = Account{.userId = "7", .givenName = "Wanda"}}); }
    std::vector<Answer> windows;
};

TEST_F(Lobby, AFirstSignInThatIsNeverAnsweredLeavesTheOtherChoices)
{
    m_game.Start({.isNew = true});
    SlowAccounts accounts;
    m_game.Click("SignIn/Google");
    EXPECT_FALSE(m_game.IsVisible("SignIn/Guest"));
    // The other choices are hidden while the window is open. They must return within 9 seconds,
    // since the game can't know that the window was closed.
    m_game.Wait("SignIn/Guest", 9);
    m_game.Click("SignIn/Guest");
    accounts.Arrive();
    m_game.Run(5);
    EXPECT_FALSE(SignIns::IsSignedInWith(SignInProvider::Google));
    // The late answer comes after the player has become a guest, so it must not be linked to that
    // account: the device stays its one identity.
    EXPECT_EQ(Account().identities.size(), 1u);
}

TEST_F(Lobby, ALateSignInChangesNothingForAPlayerWhoHasGoneOn)
{
    StartInLobby({.coins = 5000});
    SlowAccounts accounts;
    m_game.Click("SocialButtons/Google");
    m_game.Wait("WaitingNotice");
    m_game.Key(Key::Back);
    m_game.Click("Pages/regular/Table1");
    m_game.Wait("TableView");
    accounts.Arrive();
    m_game.Run(5);
    EXPECT_FALSE(PopupManager::Instance()->IsPopupShown());
    EXPECT_TRUE(m_game.IsVisible("TableView"));
    EXPECT_EQ(Account().identities.size(), 1u);

    m_game.Restart();
    SlowAccounts stored;
    // A stored id makes the start ask for the account silently, and that question lands in the
    // second object. It stays unanswered, so the start has to go on without it, back to the match
    // that is still running.
    Preferences::Instance().Set("GoogleID", "7");
    m_game.ExpectError("The start goes on without the Google account");
    m_game.Run(60);
    m_game.Wait("TableView");
    stored.Arrive();
    m_game.Run(1);
    EXPECT_FALSE(SignIns::IsSignedInWith(SignInProvider::Google));
}

TEST_F(Lobby, ARefreshOfTheAccountOpensNoSignInWindow)
{
    StartInLobby();
    SlowAccounts accounts;
    m_game.Click("SocialButtons/Google");
    accounts.Arrive();
    m_game.Wait("Header/SignedIn");
    m_game.Run(5);
    PopupManager::Instance()->RemoveAllPopups();
    // Forgets the window of the sign-in above, so that the count below holds just what the refresh
    // has asked.
    accounts.windows.clear();
    rummy::AccountRefresh::Instance()->SignInWhenIdle();
    m_game.Run(10);
    EXPECT_EQ(accounts.windows.size(), 1u) << "the silent attempt";
    EXPECT_TRUE(m_game.CanClick("OpenMenu"));
}

TEST_F(Lobby, OfSeveralSignInWindowsTheFirstThatSucceedsCounts)
{
    StartInLobby();
    SlowAccounts accounts;
    m_game.Click("SocialButtons/Google");
    m_game.Wait("WaitingNotice");
    m_game.Key(Key::Back);
    m_game.Click("SocialButtons/Google");
    m_game.Run(1);
    // An empty answer means that this window failed. No message may appear while the other one can
    // still succeed.
    accounts.windows.front()({}); // The player has closed it.
    m_game.Run(1);
    EXPECT_FALSE(m_game.IsVisible("MessagePopup"));
    accounts.windows[1]({.account = SlowAccounts::Account{.userId = "7"}});
    m_game.Wait("Header/SignedIn");
    // An empty answer that arrives after the success must not undo it: neither the sign-in nor the
    // stored id may be lost.
    accounts.windows.back()({});
    m_game.Run(1);
    EXPECT_TRUE(SignIns::IsSignedInWith(SignInProvider::Google));
    EXPECT_TRUE(Preferences::Instance().Has("GoogleID"));
}

// --- the account

TEST_F(Lobby, DeletingTheAccountTakesACodeAndTenSeconds)
{
    const auto confirm = [&] {
        PopupManager::Instance()->Show<DeleteAccountPopup>(PopupManager::AddMode::ShowAndRemove);
        m_game.Run(0.6);
        m_game.Screenshot("explanation");
        m_game.Click("DeleteAccountPopup/Delete");
        m_game.Click("Code/Field");
        // A single digit is too little, so the button has to stay locked. It is erased before the
        // code is copied from the popup, or it would stand in front of the right digits.
        m_game.Type("1");
        m_game.Run(0.1);
        EXPECT_FALSE(m_game.CanClick("DeleteAccountPopup/Delete"));
        m_game.Key(Key::Backspace);
        m_game.Type(m_game.Text("Code/Digits"));
        m_game.Wait("Code/Tick");
        m_game.Screenshot("code");
        m_game.Click("DeleteAccountPopup/Delete");
        m_game.Wait("Countdown/Time", "*9 seconds.");
    };
    StartInLobby();
    confirm();
    m_game.Run(7);
    m_game.Screenshot("countdown");
    m_game.Click("CancelDeletion");
    // About 7 of the ten seconds had passed at the cancellation, so another 10 go well beyond the
    // end of the countdown. A timer that was still running would have sent the request by then.
    m_game.Run(10);
    EXPECT_TRUE(To(m_server.TakeReceived(), "/api/revokeUser").empty());

    confirm();
    m_game.Wait("MessagePopup", "*Thank you for playing*", 11);
    m_game.Run(3.1);
    EXPECT_FALSE(m_game.IsRunning());
    m_game.Restart();
    // After the farewell the program closes by itself, and the next start treats the device as new
    // and offers the choices again.
    m_game.Wait("SignIn/Guest");
}

}
