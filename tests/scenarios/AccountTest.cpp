// The settings popup and what it leads to. StartupTest.cpp has the ban at the login and the lost connection.
#include "support/GinPlayer.h"

#include "cardGames/comm/CardGamesCommManager.h"
#include "cardGames/lobby/LobbyContext.h"
#include "cardGames/models/User.h"
#include "cardGames/services/CardGamesStateController.h"
#include "common/popups/PopupManager.h"
#include "common/services/SoundsController.h"
#include "common/services/StateController.h"
#include "engine/device/AppleSignIn.h"
#include "engine/device/GameService.h"
#include "engine/sound/AudioSource.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Toggle.h"
#include "server/net/HelpPages.h"

namespace rummy {

namespace {

class Account : public Gin {
protected:
    void OpenSettings()
    {
        game.Run(2); // for the popups that follow a login
        PopupManager::Instance()->RemoveAllPopups();
        game.Click("OpenMenu");
        game.Click("Entries/Settings");
        game.Wait("SettingsPopup/UserId", "User ID: *");
        game.Run(0.7);
    }

    static std::string Provider() { return StateController::Instance()->GetSignedInProvider(); }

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
    game.Screenshot("settings");
    EXPECT_EQ(VolumesInPercent(), std::set({0, 60}));

    game.Press(game.MiddleOf("Music/Slider"));
    game.Run(0.1);
    EXPECT_EQ(VolumesInPercent(), std::set({50, 60}));
    EXPECT_EQ(StateController::Instance()->GetMusicSetting(), 0) << "it is saved on release";
    game.Release();
    game.Click("Effects/Loud");
    game.Click("SettingsPopup/Notifications");
    game.Run(0.1);
    EXPECT_EQ(StateController::Instance()->GetSFXSetting(), 1);
    game.Click("Effects/Quiet");

    game.Restart();
    WaitForLobby();
    EXPECT_EQ(VolumesInPercent(), std::set({0, 50}));
    OpenSettings();
    EXPECT_EQ(game.Find("Effects/Slider")->Get<ui::Slider>()->Value(), 0);
    EXPECT_EQ(game.Find("Music/Slider")->Get<ui::Slider>()->Value(), 0.5F);
    EXPECT_FALSE(game.Find("SettingsPopup/Notifications")->Get<ui::Toggle>()->IsOn());
}

TEST_F(Account, ASignInAndASignOutAreRememberedEvenIfThePopupIsGone)
{
    StartInLobby({.testAccounts = true});
    for (const auto& [service, other] : {std::pair{"Facebook", "Google"}, {"Google", "Facebook"}}) {
        const std::string button = Format("{0}Row/{0}", service);
        const auto clickAndLeave = [&] {
            server.Inject({.where = "/api/login", .delay = std::chrono::seconds(1)});
            game.Click(button);
            PopupManager::Instance()->RemoveAllPopups();
            game.Run(3);
        };
        OpenSettings();
        clickAndLeave();
        EXPECT_EQ(Provider(), service);

        OpenSettings();
        game.Screenshot(service);
        EXPECT_EQ(game.Text(button), "Sign Out");
        EXPECT_FALSE(game.CanClick(Format("{0}Row/{0}", other)));
        clickAndLeave();
        EXPECT_EQ(Provider(), "Guest");
        EXPECT_FALSE(game.IsVisible("PlatformsReconnectPopup")) << "the player left on purpose";
    }

    OpenSettings();
    game.Click("FacebookRow/Facebook");
    game.WaitGone("SettingsPopup");
}

TEST_F(Account, AnAppleAccountIsLinkedRememberedAndRevoked)
{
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
    const auto lastSent = [&](std::string_view path) {
        Json body;
        for (const auto& request : server.TakeReceived())
            body = request.path == path ? request.body : body;
        return body;
    };
    game.Start();
    std::optional<Service> service(std::in_place);
    WaitForLobby();
    for (const bool cancels : {true, false}) {
        service->cancels = cancels;
        OpenSettings();
        game.Screenshot("settings");
        game.Click("AppleRow/Apple");
        game.WaitGone("SettingsPopup");
        game.Run(3);
        EXPECT_EQ(Provider(), cancels ? "Guest" : "Apple");
    }
    EXPECT_EQ(lastSent("/api/login")["eUTn2"].Text(), "token");
    EXPECT_EQ(Scenario::Account().identities.back(), "eUy2:a1");

    // The Apple id alone finds the account again.
    server.Change(app::Driver::PlayerId, [](server::Player& account) { account.identities = {"eUy2:a1"}; });
    service.reset();
    game.Restart();
    service.emplace().cancels = false;
    WaitForLobby();
    OpenSettings();
    EXPECT_EQ(SignedInPlayer()->m_user_id, app::Driver::PlayerId);
    EXPECT_EQ(game.Text("AppleRow"), "Signed in with Apple");
    EXPECT_FALSE(game.CanClick("GoogleRow/Google"));
    game.Screenshot("signed-in");

    CommManager::Instance().As<CardGamesCommManager>()->DeleteUserAccount();
    game.Wait("MessagePopup", "Thank you for playing*");
    EXPECT_NE(lastSent("/api/revokeUser").Write().find("\"code\""), std::string::npos);
    EXPECT_TRUE(Scenario::Account().identities.empty());
}

TEST_F(Account, ARefusedSignInCanBeTriedAgain)
{
    StartInLobby();
    game.ExpectError("Google sign-in");
    OpenSettings();
    game.Click("GoogleRow/Google");
    game.Click("GoogleRow/Google");
    game.Run(1);
    EXPECT_EQ(game.Text("GoogleRow/Google"), "Google");
    EXPECT_NE(Provider(), "Google");
}

// A game service whose answers the test gives.
struct ManualGameService : engine::device::LocalGameService {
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
    EXPECT_FALSE(game.IsVisible("GameServiceRow"));
    game.Find("Account/Rows")->Find("GameServiceRow")->SetActive(true);

    for (const auto& [success, shown] :
         {std::pair{false, "Google Play Games\nSign in"}, {true, "Maren\nSign Out"}}) {
        game.Click("GameServiceRow/Button");
        game.Wait("GameServiceRow/Waiting");
        EXPECT_FALSE(game.CanClick("GameServiceRow/Button"));
        service.answer(service.isSignedIn = success);
        game.WaitGone("GameServiceRow/Waiting");
        EXPECT_EQ(game.Text("GameServiceRow"), shown);
        EXPECT_TRUE(CardGamesStateController::Instance()->GetShouldShowGameCenterLogin());
    }
    game.Screenshot("signed-in");

    game.Click("GameServiceRow/Button");
    game.Wait("GameServiceRow", "Sign In");
    EXPECT_FALSE(service.isSignedIn);
}

TEST_F(Account, AtTheTableOnlySoundAndLinksCanBeUsed)
{
    StartInLobby();
    player.Join(7);
    player.WaitForTurn();
    OpenSettings();
    EXPECT_FALSE(game.CanClick("FacebookRow/Facebook"));
    EXPECT_FALSE(game.CanClick("GoogleRow/Google"));
    EXPECT_FALSE(game.IsVisible("Links/DeleteAccount"));
    EXPECT_TRUE(game.CanClick("Music/Loud"));
}

TEST_F(Account, AfterTheDeletionAStartIsANewPlayers)
{
    StartInLobby({.level = 14});
    OpenSettings();
    game.Click("Links/DeleteAccount");
    game.Click("DeleteAccountPopup/Delete");
    game.Click("Code/Field");
    game.Type(game.Text("Code/Digits"));
    game.Click("DeleteAccountPopup/Delete");
    game.WaitUntil([&] { return !game.IsRunning(); }, "the end of the program");

    game.Restart();
    game.Click("SignIn/Guest");
    game.Wait("TableView");
    EXPECT_EQ(server.Account(app::Driver::PlayerId + 1).level, 1);
}

TEST_F(Account, TestersButtonsNeedTheWholeIdAndTheServersWord)
{
    StartInLobby(
        {.level = 15,
         .testTools = true,
         .settings = {{"UserLogEnabledIds", "100,10011"}, {"LoginAsOtherUserEnabledIds", "12,1001"}}});
    OpenSettings();
    EXPECT_FALSE(game.IsVisible("Links/DeleteAccount")) << "the level is too high";
    EXPECT_FALSE(game.IsVisible("Testers/SendPlayerLog"));
    EXPECT_FALSE(game.IsVisible("Testers/LoginAsUser"));

    server.Change(app::Driver::PlayerId, [](server::Player& account) { account.isTester = true; });
    game.Restart();
    WaitForLobby();
    OpenSettings();
    EXPECT_TRUE(game.CanClick("Testers/LoginAsUser"));

    game.CurrentSetup().testTools = false;
    game.Restart();
    WaitForLobby();
    OpenSettings();
    EXPECT_FALSE(game.IsVisible("Testers/LoginAsUser"));
}

TEST_F(Account, ABanDuringASessionCannotBeDismissed)
{
    StartInLobby();
    OpenSettings();
    server.Inject({.where = "/api/revokeUser", .reply = R"({"revokeUser":{"sts":"F","eNr":803}})"});
    CommManager::Instance().As<CardGamesCommManager>()->DeleteUserAccount();
    game.Wait("BanUserPopup", "*suspended*");
    game.Run(1);
    game.Key(Key::Back);
    game.Run(1);
    game.Click("BanUserPopup/[*upport]");
    game.Run(0.2);
    ASSERT_EQ(game.OpenedAddresses().size(), 1);

    const std::string address = game.OpenedAddresses().front();
    const size_t path = address.find("/support");
    EXPECT_TRUE(address.starts_with(server.Deployment()["supportUrl"].Text()));
    EXPECT_EQ(server::HelpPageAt(address.substr(path, address.find('?') - path)).status, 200);
}

}

}
