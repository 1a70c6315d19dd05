// The settings popup and what it leads to. StartupTest.cpp has the ban at the login and the lost connection.
#include "support/GinPlayer.h"

#include "cardGames/comm/CardGamesCommManager.h"
#include "cardGames/lobby/LobbyContext.h"
#include "cardGames/models/User.h"
#include "cardGames/services/CardGamesStateController.h"
#include "common/popups/PopupManager.h"
#include "common/services/SoundsController.h"
#include "common/services/StateController.h"
#include "engine/data/Files.h"
#include "engine/device/AppleSignIn.h"
#include "engine/device/GameService.h"
#include "engine/device/Reports.h"
#include "engine/device/StandIn.h"
#include "engine/sound/AudioSource.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Toggle.h"
#include "rummy/match/AccountRefresh.h"
#include "rummy/popups/RummyPopupManager.h"
#include "rummy/startup/LoginRoad.h"
#include "server/net/HelpPages.h"

namespace rummy {

namespace {

using namespace std::chrono_literals;

// Drives the settings popup by clicks as a player would and reads the outcome from the services
// and from the server's account. Each test first brings the game to the lobby or a table, because
// OpenSettings needs the menu button.
class Account : public Gin {
protected:
    void OpenSettings()
    {
        m_game.Run(2); // for the popups that follow a login
        // Both the news still queued and the popups already open have to go, or they could cover
        // the menu. Whatever a test had open before is lost.
        PopupManager::Instance()->ForgetNews();
        PopupManager::Instance()->RemoveAllPopups();
        m_game.Click("OpenMenu");
        m_game.Click("Entries/Settings");
        m_game.Wait("SettingsPopup/UserId", "Player *");
        m_game.Run(0.7);
    }

    // Ends with the countdown.
    void DeleteAccount()
    {
        OpenSettings();
        m_game.Click("Links/DeleteAccount");
        // The same button is clicked twice: the first click leads to the code, the second confirms
        // it.
        m_game.Click("DeleteAccountPopup/Delete");
        m_game.Click("Code/Field");
        // The code is read from the popup itself, so the helper works with whatever digits are
        // shown.
        m_game.Type(m_game.Text("Code/Digits"));
        m_game.Click("DeleteAccountPopup/Delete");
    }

    // A player without a linked account has the provider "Guest".
    static std::string Provider() { return StateController::Instance()->GetSignedInProvider(); }

    // As a set, the result names each volume once, however many sources share it. Rounding keeps
    // float errors from splitting one volume into two.
    static std::set<int> VolumesInPercent()
    {
        std::set<int> volumes;
        for (const auto& source :
             SoundsController::Instance()->Object()->GetAllBelow<engine::sound::AudioSource>())
            volumes.insert(int(std::round(source->Loudness() * 100)));
        return volumes;
    }
};

TEST_F(Account, SoundAndNotificationSettingsTakeEffectAndSurviveARestart)
{
    StartInLobby();
    OpenSettings();
    m_game.Screenshot("settings");
    // The music starts silent, and the effects play at 60 percent.
    EXPECT_EQ(VolumesInPercent(), std::set({0, 60}));

    // The pointer stays down until Release, so the test can see that the music is heard at the new
    // volume before it is stored.
    m_game.Press(m_game.MiddleOf("Music/Slider"));
    m_game.Run(0.1);
    EXPECT_EQ(VolumesInPercent(), std::set({50, 60}));
    EXPECT_EQ(StateController::Instance()->GetMusicSetting(), 0) << "it is saved on release";
    m_game.Release();
    m_game.Click("Effects/Loud");
    m_game.Click("SettingsPopup/Notifications");
    m_game.Run(0.1);
    EXPECT_EQ(StateController::Instance()->GetSFXSetting(), 1);
    m_game.Click("Effects/Quiet");
    // The 50 is now the music and the 0 the effects, the reverse of a silent start.
    EXPECT_EQ(VolumesInPercent(), std::set({0, 50}));

    m_game.Restart();
    WaitForLobby();
    EXPECT_EQ(VolumesInPercent(), std::set({0, 50}));
    OpenSettings();
    EXPECT_EQ(m_game.Find("Effects/Slider")->Get<ui::Slider>()->Value(), 0);
    EXPECT_EQ(m_game.Find("Music/Slider")->Get<ui::Slider>()->Value(), 0.5F);
    // One click has switched the toggle off, and that must outlast the restart too.
    EXPECT_FALSE(m_game.Find("SettingsPopup/Notifications")->Get<ui::Toggle>()->IsOn());
}

TEST_F(Account, ASignInAndASignOutAreRememberedEvenIfThePopupIsGone)
{
    StartInLobby({.testAccounts = true});
    // Each service is tried in turn, with the other one checked for being locked meanwhile.
    for (const auto& [service, other] : {std::pair{"Facebook", "Google"}, {"Google", "Facebook"}}) {
        const std::string button = Format("{0}Row/{0}", service);
        // Removes the popup while the login's answer is held back for a second, so that the answer
        // finds no popup to work with. The three seconds afterwards let it arrive.
        const auto clickAndLeave = [&] {
            m_server.Inject({.where = "/api/login", .delay = std::chrono::seconds(1)});
            // The button serves both ways and its text tells which. It is read before the click,
            // and only a sign-out asks for confirmation.
            const bool signsOut = m_game.Text(button) == "Sign out";
            m_game.Click(button);
            if (signsOut)
                m_game.Click("QuestionPopup/Yes");
            PopupManager::Instance()->RemoveAllPopups();
            m_game.Run(3);
        };
        OpenSettings();
        clickAndLeave();
        EXPECT_EQ(Provider(), service);

        OpenSettings();
        m_game.Screenshot(service);
        EXPECT_EQ(m_game.Text(button), "Sign out");
        // While one service is signed in, the other can't be chosen.
        EXPECT_FALSE(m_game.CanClick(Format("{0}Row/{0}", other)));
        clickAndLeave();
        EXPECT_EQ(Provider(), "Guest");
        EXPECT_FALSE(m_game.IsVisible("PlatformsReconnectPopup")) << "the player left on purpose";
    }

    // Left alone, the popup closes by itself after a sign-in.
    OpenSettings();
    m_game.Click("FacebookRow/Facebook");
    m_game.WaitGone("SettingsPopup");
}

TEST_F(Account, AnAppleAccountIsLinkedRememberedAndRevoked)
{
    // Answers at once in place of the system's dialog. SignIn either reports a cancellation, as an
    // empty credential without an error text, or gives a fixed one, and QuickSignIn never finds
    // anybody.
    struct Service : engine::device::AppleSignIn {
        void SignIn(Answer answer) override
        {
            answer(cancels ? std::nullopt
                           : std::optional(Credential{"a1", "Ann", "Fay", "a@b", "token", "code"}),
                   "");
        }
        void QuickSignIn(Answer answer) override { answer(std::nullopt, "nobody"); }
        void GetCredentialState(const std::string&, StateAnswer answer) override
        {
            answer(CredentialState::Authorized, "");
        }
        bool cancels = true;
    };
    // Returns the body of the last request to the path, as later ones overwrite earlier ones. If
    // there was none, the result is a default Json.
    const auto lastSent = [&](std::string_view path) {
        Json body;
        for (const auto& request : m_server.TakeReceived())
            body = request.path == path ? request.body : body;
        return body;
    };
    m_game.Start();
    // Held in an optional so that the test can end the service before the restart and create a
    // fresh one after it.
    std::optional<Service> service(std::in_place);
    WaitForLobby();
    // The cancelled attempt comes first and must leave a guest who can still sign in with the
    // second.
    for (const bool cancels : {true, false}) {
        service->cancels = cancels;
        OpenSettings();
        m_game.Screenshot("settings");
        m_game.Click("AppleRow/Apple");
        m_game.WaitGone("SettingsPopup");
        m_game.Run(3);
        EXPECT_EQ(Provider(), cancels ? "Guest" : "Apple");
    }
    EXPECT_EQ(lastSent("/api/login")["eUTn2"].Text(), "token");
    // The identity is the prefix eUy2: followed by the credential's id, a1.
    EXPECT_EQ(Scenario::Account().identities.back(), "eUy2:a1");

    // The Apple id alone finds the account again.
    m_server.Change(app::Driver::playerId, [](server::Player& account) { account.identities = {"eUy2:a1"}; });
    service.reset();
    m_game.Restart();
    service.emplace().cancels = false;
    WaitForLobby();
    OpenSettings();
    // The same id shows that the sign-in found the old account and did not create another.
    EXPECT_EQ(SignedInPlayer()->userId, app::Driver::playerId);
    EXPECT_EQ(m_game.Text("AppleRow"), "Signed in with Apple");
    EXPECT_FALSE(m_game.CanClick("GoogleRow/Google"));
    m_game.Screenshot("signed-in");

    // Called directly, which skips the popup with its code and countdown.
    CommManager::Instance().As<CardGamesCommManager>()->DeleteUserAccount();
    m_game.Wait("MessagePopup", "Your account is deleted*");
    // The body is searched as text, so the quoted word counts wherever it stands in the request.
    EXPECT_NE(lastSent("/api/revokeUser").Write().find("\"code\""), std::string::npos);
    EXPECT_TRUE(Scenario::Account().identities.empty());
}

TEST_F(Account, ARefusedSignInCanBeTriedAgain)
{
    // Without testAccounts the Google sign-in is refused.
    StartInLobby();
    m_game.ExpectError("Google sign-in");
    OpenSettings();
    // The second round shows that a refusal leaves the button in working order.
    for (int attempt = 0; attempt < 2; ++attempt) {
        m_game.Click("GoogleRow/Google");
        m_game.Wait("MessagePopup", "Google has not signed you in.*");
        m_game.Run(1);
        m_game.Screenshot("refused");
        m_game.Click("MessagePopup/OK");
    }
    m_game.Run(1);
    // The button still offers the sign-in and has not turned into "Sign out".
    EXPECT_EQ(m_game.Text("GoogleRow/Google"), "Google");
    EXPECT_NE(Provider(), "Google");
}

TEST_F(Account, NobodySignsInWithAnAccountThatTheNextStartWouldNotFind)
{
    StartInLobby();
    // Writing a file below these names turns each name into a folder, so the game can't store a
    // user id there.
    for (const char* file : {"FB_user_id.txt", "Google_user_id.txt"})
        engine::data::WriteFile(Format("{0}/in the way", file), ""); // in place of a full disk
    // The sign-ins themselves would now succeed, which leaves the blocked files as the reason for
    // the refusal. The setup applies from the next start.
    m_game.CurrentSetup().testAccounts = true;
    m_game.Restart();
    WaitForLobby();
    m_game.IgnoreErrors("Google sign-in");
    m_game.IgnoreErrors("Cannot get FB user details");
    OpenSettings();
    for (const char* service : {"Facebook", "Google"}) {
        m_game.Click(Format("{0}Row/{0}", service));
        m_game.Wait("MessagePopup", Format("{0} has not signed you in.*", service));
        m_game.Click("MessagePopup/OK");
        EXPECT_EQ(Provider(), "Guest");
    }
    // Neither service has been added to the account, so a later start can't depend on an id that
    // was never stored.
    EXPECT_EQ(Scenario::Account().identities.size(), 1);
}

// A game service whose answers the test gives.
struct ManualGameService : engine::device::LocalGameService {
    // Only keeps the callback, so the row goes on waiting until the test calls answer itself.
    void Authenticate(std::function<void(bool)> given) override { answer = std::move(given); }
    void SignOut() override { isSignedIn = false; }
    bool IsAuthenticated() const override { return isSignedIn; }
    std::string UserName() const override { return "Maren"; }

    std::function<void(bool)> answer;
    bool isSignedIn = false;
};

TEST_F(Account, TheHiddenGameServiceRowSignsInAndOut)
{
    StartInLobby();
    ManualGameService service;
    OpenSettings();
    EXPECT_FALSE(m_game.IsVisible("GameServiceRow"));
    // The row is normally switched off, so the test shows it by hand to try it.
    m_game.Find("Account/Rows")->Find("GameServiceRow")->SetActive(true);

    // The failure comes first and must leave the row ready for another attempt.
    for (const auto& [success, shown] :
         {std::pair{false, "Google Play Games\nSign in"}, {true, "Maren\nSign out"}}) {
        m_game.Click("GameServiceRow/Button");
        m_game.Wait("GameServiceRow/Waiting");
        EXPECT_FALSE(m_game.CanClick("GameServiceRow/Button"));
        // The assignment is evaluated before the callback runs, so a row that asks IsAuthenticated
        // while handling the answer already gets the new state.
        service.answer(service.isSignedIn = success);
        m_game.WaitGone("GameServiceRow/Waiting");
        EXPECT_EQ(m_game.Text("GameServiceRow"), shown);
        EXPECT_TRUE(CardGamesStateController::Instance()->GetShouldShowGameCenterLogin());
    }
    m_game.Screenshot("signed-in");

    m_game.Click("GameServiceRow/Button");
    m_game.Wait("GameServiceRow", "Sign in");
    EXPECT_FALSE(service.isSignedIn);
}

TEST_F(Account, AtTheTableOnlySoundAndLinksCanBeUsed)
{
    StartInLobby();
    m_player.Join(7);
    m_player.WaitForTurn();
    OpenSettings();
    // The sign-in buttons can't be used during a match, and the link to the deletion is not even
    // shown.
    EXPECT_FALSE(m_game.CanClick("FacebookRow/Facebook"));
    EXPECT_FALSE(m_game.CanClick("GoogleRow/Google"));
    EXPECT_FALSE(m_game.IsVisible("Links/DeleteAccount"));
    EXPECT_TRUE(m_game.CanClick("Music/Loud"));
}

TEST_F(Account, AfterTheDeletionAStartIsANewPlayers)
{
    StartInLobby({.level = 14});
    // The delay holds the popup at "One moment…", which gives the test time to press Back while
    // the request is under way.
    m_server.Inject({.where = "/api/revokeUser", .delay = std::chrono::seconds(5)});
    DeleteAccount();
    m_game.Wait("Countdown/Time", "One moment…");
    m_game.Key(Key::Back);
    m_game.Run(1);
    EXPECT_TRUE(m_game.IsVisible("DeleteAccountPopup")) << "the server is already deleting the account";
    EXPECT_FALSE(m_game.IsVisible("[Keep my account]"));
    // Once the answer is there, the program ends without a further click.
    m_game.WaitUntil([&] { return !m_game.IsRunning(); }, "the end of the program");
    const std::string reports = engine::data::ReadFile(engine::device::reportFile).value_or("");
    // The files that stay on the device must not name the deleted player.
    EXPECT_EQ(reports.find(std::to_string(app::Driver::playerId)), std::string::npos) << reports;

    m_game.Restart();
    m_game.Click("SignIn/Guest");
    // A new player goes straight to a table instead of the lobby.
    m_game.Wait("TableView");
    // The server gives out the next id, and the new account starts at level 1 instead of 14.
    EXPECT_EQ(m_server.Account(app::Driver::playerId + 1).level, 1);
}

TEST_F(Account, ClosingTheWindowDuringTheCountdownKeepsTheAccount)
{
    StartInLobby({.level = 14});
    DeleteAccount();
    m_game.Wait("Countdown/Time");
    // The quit comes before the countdown has run out, so no deletion may have reached the server.
    m_game.Restart(Exit::Quit);
    WaitForLobby();
    EXPECT_FALSE(Scenario::Account().IsDeleted());
}

TEST_F(Account, AMessageDuringTheCountdownDeletesNothing)
{
    StartInLobby({.level = 14});
    DeleteAccount();
    m_game.Wait("Countdown/Time");
    PopupManager::Instance()->ShowNotice("The log has been sent.");
    m_game.Wait("MessagePopup");
    // The popup spends fifteen seconds beneath the message. Afterwards the button that keeps the
    // account must still be there to click.
    m_game.Run(15);
    m_game.Click("MessagePopup/OK");
    m_game.Click("[Keep my account]");
    m_game.WaitGone("DeleteAccountPopup");
    EXPECT_FALSE(Scenario::Account().IsDeleted());
}

TEST_F(Account, AfterADeletionWithoutAnAnswerAStartIsANewPlayers)
{
    StartInLobby({.level = 14});
    // The request is still travelling when the game is killed a second later, so the next start
    // can't rely on any answer.
    m_server.Inject({.where = "/api/revokeUser", .travel = std::chrono::seconds(20)});
    DeleteAccount();
    m_game.Wait("Countdown/Time", "One moment…");
    m_game.Run(1);
    m_game.Restart(Exit::Kill);
    // The choice of sign-in appears instead of the lobby, so the game no longer logs in with the
    // old account by itself.
    m_game.Wait("SignIn/Guest");
}

TEST_F(Account, ADeletionIsDoneOnlyIfTheServerHasDoneIt)
{
    m_game.IgnoreErrors("Cannot parse response");
    StartInLobby({.level = 14});
    // Three failures use up the game's attempts, and it then has to say that the account still
    // exists.
    m_server.Inject({.where = "/api/revokeUser", .times = 3, .status = 503});
    DeleteAccount();
    m_game.Click("MessagePopup[Your account is still there*]/OK", 20);
    m_game.Restart();
    // The game still opens the old account, as a player of level 14 gets to the lobby.
    WaitForLobby();

    // The session ends with the account, so its server may refuse the repetition.
    for (const server::Fault& repetition :
         {server::Fault{.where = "/api/revokeUser", .status = 401},
          server::Fault{.where = "/api/revokeUser", .reply = R"({"revokeUser":{"sts":"F","eNr":802}})"}}) {
        // The first answer can't be parsed, so the game repeats the request and meets the refusal
        // injected next. Both kinds of refusal, status 401 and error 802, count as a completed
        // deletion.
        m_server.Inject({.where = "/api/revokeUser", .reply = "{"});
        m_server.Inject(repetition);
        DeleteAccount();
        m_game.Wait("MessagePopup", "Your account is deleted*", 20);
        const int deleted = SignedInPlayer()->userId;
        // The next new account gets level 14 as well. At level 1 the game would open a table, and
        // the next round could not reach the settings.
        m_server.Prepare({.level = 14, .coins = 777});
        m_game.Restart();
        m_game.Click("SignIn/Guest");
        WaitForLobby();
        EXPECT_NE(SignedInPlayer()->userId, deleted) << "a server may refuse the deleted player's device id";
    }
    // Here the server's own answer is spoilt on its way, and no refusal is prepared, so the server
    // itself answers the repetition.
    m_server.Inject({.where = "/api/revokeUser", .change = [](const std::string&) { return "{"; }});
    DeleteAccount();
    m_game.Wait("MessagePopup", "Your account is deleted*", 20);
}

TEST_F(Account, TheDeletionOfAnotherAccountLeavesTheDevicesGuestAlone)
{
    // The guest of this device has 777 coins and the other account 4,321, so the header tells
    // which of them is open.
    StartInLobby({.coins = 777, .testAccounts = true});
    const auto signInByOffer = [] { LoginRoad::Instance()->FBLogin({}, false); };
    const auto signInWithGoogle = [this] { m_game.Click("SocialButtons/Google"); };
    // Signs in, then restarts with the service refusing, which brings back the guest and his 777
    // coins. The last restart has the service working again, so the caller finds the other account
    // open as after the plain ways.
    const auto signInAfterAFailure = [&] {
        signInWithGoogle();
        m_game.Wait("Header/CoinsText", "4,321");
        m_game.CurrentSetup().testAccounts = false;
        m_game.Restart();
        m_game.Click("PlatformsReconnectPopup/CloseButton");
        m_game.Wait("SocialButtons/Google");
        m_game.Wait("Header/CoinsText", "777");
        AccountRefresh::Instance()->SignInWhenIdle();
        m_game.Run(5);
        m_game.CurrentSetup().testAccounts = true;
        m_game.Restart();
    };
    const std::tuple<std::string, std::string, std::function<void()>> ways[] = {
        {"eUy:", "FB_user_id.txt", signInByOffer},
        {"eUy3:", "Google_user_id.txt", signInWithGoogle},
        {"eUy3:", "Google_user_id.txt", signInAfterAFailure}};
    for (const auto& [kind, file, signIn] : ways) {
        // Each round needs a new account, because the round before has deleted its own.
        m_server.Change(m_server.CreateAccount("another device " + kind, {.coins = 4321}),
                        [&, &kind = kind, &file = file](server::Player& other) {
                            // StandInId gives the id that the service will report on this device.
                            // With the prefix it forms the identity by which the server finds this
                            // account.
                            other.identities.push_back(kind + engine::device::StandInId(file));
                        });
        signIn();
        m_game.Wait("Header/CoinsText", "4,321");
        DeleteAccount();
        m_game.WaitUntil([&] { return !m_game.IsRunning(); }, "the end of the program");

        m_game.Restart();
        m_game.Click("SignIn/Guest");
        // Only the other account was deleted, so the guest is found again with his coins.
        m_game.Wait("Header/CoinsText", "777");
    }
}

TEST_F(Account, ASignOutOnASecondDeviceLeavesTheAccount)
{
    m_game.Start({.isNew = true, .testAccounts = true});
    // The account comes from another device, so this one has no guest of its own to fall back on.
    m_server.Change(m_server.CreateAccount("first device", {.level = 12, .coins = 4321}),
                    [](server::Player& own) {
                        own.identities.push_back("eUy3:" + engine::device::StandInId("Google_user_id.txt"));
                    });
    m_game.Click("SignIn/Google");
    m_game.Wait("Header/CoinsText", "4,321");

    // Facebook is linked as a second identity, which makes it possible to sign out of one and keep
    // the other.
    m_game.Click("InviteFriend");
    m_game.Click("SocialPopup/Tabs/Tab1");
    m_game.Click("Connect/Facebook");
    m_game.Wait("SocialPopup/Send");
    OpenSettings();
    m_game.Click("FacebookRow/Facebook");
    m_game.Click("QuestionPopup/Yes");
    m_game.WaitGone("SettingsPopup");
    WaitForLobby();
    m_game.Wait("Header/CoinsText", "14,321"); // Google still opens the account, with Facebook's bonus.
    EXPECT_EQ(Provider(), "Google");

    OpenSettings();
    // Google is the last way into the account from this device, so this sign-out carries a warning
    // about where the account stays.
    m_game.Click("GoogleRow/Google");
    m_game.Wait("QuestionPopup", "*stays with your Google account*");
    m_game.Screenshot("sign-out");
    m_game.Click("QuestionPopup/No");
    m_game.Run(2);
    EXPECT_EQ(Provider(), "Google");
    m_game.Click("GoogleRow/Google");
    m_game.Click("QuestionPopup/Yes");
    m_game.Wait("TableView"); // a new player's first game
    // The device starts over with a new player, as the account of level 12 stays behind the Google
    // sign-in.
    EXPECT_EQ(SignedInPlayer()->GetLevel(), 1);
}

TEST_F(Account, ASlowSignOutCanBeLeft)
{
    StartInLobby({.testAccounts = true});
    OpenSettings();
    m_game.Click("FacebookRow/Facebook");
    m_game.WaitGone("SettingsPopup");
    WaitForLobby();
    OpenSettings();
    // The login that follows the sign-out takes 20 seconds, long enough for the notice to offer a
    // way out.
    m_server.Inject({.where = "/api/login", .delay = 20s});
    m_game.Click("FacebookRow/Facebook");
    m_game.Click("QuestionPopup/Yes");
    m_game.Click("WaitingNotice/Leave");
    m_game.WaitGone("SettingsPopup");
    m_game.Run(0.5);
    EXPECT_TRUE(m_game.CanClick("OpenMenu"));
    // By now the late answer has arrived, and it must not bring Facebook back.
    m_game.Run(25);
    EXPECT_NE(Provider(), "Facebook");
}

TEST_F(Account, TestersButtonsNeedTheWholeIdAndTheServersWord)
{
    // The second list contains 1001 as a whole entry, while the first has only 100 and 10011,
    // which a search for part of the text would confuse with it.
    StartInLobby(
        {.level = 15,
         .testTools = true,
         .settings = {{"UserLogEnabledIds", "100,10011"}, {"LoginAsOtherUserEnabledIds", "12,1001"}}});
    OpenSettings();
    EXPECT_FALSE(m_game.IsVisible("Links/DeleteAccount")) << "the level is too high";
    EXPECT_FALSE(m_game.IsVisible("Testers/SendPlayerLog"));
    // An entry in the list is not enough as long as the server does not call the player a tester.
    EXPECT_FALSE(m_game.IsVisible("Testers/LoginAsUser"));

    m_server.Change(app::Driver::playerId, [](server::Player& account) { account.isTester = true; });
    m_game.Restart();
    WaitForLobby();
    OpenSettings();
    EXPECT_TRUE(m_game.CanClick("Testers/LoginAsUser"));

    // With both conditions met, the setup without test tools still hides the button.
    m_game.CurrentSetup().testTools = false;
    m_game.Restart();
    WaitForLobby();
    OpenSettings();
    EXPECT_FALSE(m_game.IsVisible("Testers/LoginAsUser"));
}

TEST_F(Account, ALogIsReportedAsSentOnceTheServerHasIt)
{
    StartInLobby();
    OpenSettings();
    // So many failures outlast every repetition, and the long wait below leaves time for them.
    m_server.Inject({.where = "/api/saveLog", .times = 99, .status = 500});
    m_game.Click("Links/SendLogs");
    m_game.Wait("AutoMessagePopup", "The log may not have arrived.*", 60);
    m_game.Run(0.5);
    m_game.Screenshot("failed");
    m_game.WaitGone("AutoMessagePopup", 5);
    // Most of the 99 failures may be left over and would also spoil the second attempt.
    m_server.ClearFaults();
    m_game.Click("Links/SendLogs");
    m_game.Wait("AutoMessagePopup", "The log has been sent.");
}

TEST_F(Account, ABanDuringASessionCannotBeDismissed)
{
    StartInLobby();
    m_server.Change(app::Driver::playerId, [](server::Player& player) { player.isBanned = true; });
    // Makes the running game log in again, which is how it learns of the ban.
    RummyPopupManager::Instance()->OnLoginAgain.Raise();
    m_game.Wait("BanUserPopup", "*closed*");
    m_game.Run(1);
    m_game.Key(Key::Back);
    m_game.Run(1);
    // That the button can still be clicked shows that the Back key has not closed the popup. The
    // star stands for the first letter, whether capital or small.
    m_game.Click("BanUserPopup/[*upport]");
    m_game.Run(0.2);
    // An assertion that ends the test, because front() needs at least one address.
    ASSERT_EQ(m_game.OpenedAddresses().size(), 1);

    const std::string address = m_game.OpenedAddresses().front();
    const size_t path = address.find("/support");
    EXPECT_TRUE(address.starts_with(m_server.Deployment()["supportUrl"].Text()));
    // Asks the server's own help pages for the path between "/support" and the question mark.
    // Without a question mark, find returns npos and substr takes the rest of the address.
    EXPECT_EQ(server::HelpPageAt(address.substr(path, address.find('?') - path)).status, 200);
}

}

}
