/*
 * Leads from the welcome overlay to a login, and from the end of a login into the lobby.
 * ShowWelcomeOverlay starts Prepare, which works through its steps while the bar advances, and
 * then hands over to SignIn. LoginRoad and the session setup take it from there and come back
 * through SetProgress, BlockLobby and Finish. Both coroutines share m_preparation, so a new start
 * replaces the one under way.
 */
#include "rummy/startup/StartupChain.h"

#include "cardGames/avatars/MAvatarController.h"
#include "cardGames/models/ModelManager.h"
#include "cardGames/platform/signIn/GoogleController.h"
#include "cardGames/platform/version/VersionController.h"
#include "cardGames/popups/OverlaysManager.h"
#include "common/base/Log.h"
#include "common/platform/analytics/LoaderTrackerController.h"
#include "common/platform/signIn/FacebookController.h"
#include "common/popups/PopupManager.h"
#include "common/services/LocalDataController.h"
#include "common/services/LoggerController.h"
#include "common/services/StateController.h"
#include "common/startup/BaseAsyncSceneLoader.h"
#include "rummy/startup/LobbyEntry.h"
#include "rummy/startup/LoginRoad.h"
#include "rummy/startup/WelcomeOverlay.h"

namespace rummy {

namespace {

constexpr double welcomePause = 1;
constexpr double longestSignIn = 60; // The player may have to type a password.

// One of the three is enough to skip the buttons: the lobby was seen before, a provider is stored,
// or the setting blocks them.
bool IsServiceChosen()
{
    return LoaderTrackerController::HasSeenLobby() ||
           !StateController::Instance()->GetSignedInProvider().empty() ||
           LocalDataController::Instance()->GetSettingAsBool("BlockWelcomeButtons", false);
}

bool IsNewVersionShown()
{
    return PopupManager::Instance()->IsActive("NewVersionPopup");
}

}

REGISTER_COMPONENT(StartupChain)

void StartupChain::ShowWelcomeOverlay()
{
    m_start = Waiting::Unseen();
    // The old chain and its login end before the new overlay appears, as they would otherwise move
    // its bar and finish it.
    m_preparation.Stop();
    LoginRoad::Instance()->Abandon();
    const auto overlays = OverlaysManager::Instance();
    if (m_welcomeOverlay)
        overlays->HideOverlay(m_welcomeOverlay);
    m_welcomeOverlay = overlays->Show<WelcomeOverlay>(false);
    SetProgress(0.55F);
    Reach(Milestone::WelcomeShown);
    m_preparation = Prepare();
}

// Nobody can leave this wait, and press a claim in vain.
void StartupChain::RefreshAccount()
{
    m_waiting = Waiting::ForServer(true, "");
    m_preparation = SignIn(true);
}

Routine StartupChain::Prepare()
{
    co_await Seconds(welcomePause);
    Reach(Milestone::DeviceIdRequested);
    StateController::Instance()->CalcDeviceIdAsync([] { Reach(Milestone::DeviceIdReady); });
    StateController::Instance()->FinishDeletion();

    const auto settings = LocalDataController::Instance();
    settings->LoadRemoteConfig([](bool success) {
        if (!success)
            LoggerController::Instance()->SendLogDataToServer("LoginFailedRemoteSettings",
                                                              "fetching the remote settings failed");
    });
    SetProgress(0.6F);
    Reach(Milestone::SettingsLoaded);
    // A long absence closes the notice, too.
    const auto isAnswered = [] { return !IsNewVersionShown(); };
    // Asks again after each answer. A required update is therefore shown anew, while for an
    // optional one the second call checks nothing, returns false and ends the loop.
    while (OfferNewVersion())
        co_await Until(isAnswered);

    // The completions here are captured by value, because a callback may come after Await has
    // given up on it.
    const Completion<> avatars;
    MAvatarController::Instance()->Init(this, [avatars](bool) { avatars.Set(); });
    co_await Await(avatars, "the avatar catalogue");
    SetProgress(0.65F);
    Reach(Milestone::AvatarsReady);

    const Completion<> socialNetwork;
    FacebookController::Instance()->InitFB(settings->GetSettingAsBool("AskForUserFriendsFBPermission", true),
                                           this, [socialNetwork] { socialNetwork.Set(); });
    co_await Await(socialNetwork, "the social network");
    SetProgress(0.7F);
    Reach(Milestone::SocialNetworkReady);

    // Has to remain the last statement, since the assignment replaces the very coroutine that is
    // running here.
    m_preparation = SignIn(false);
}

// A stored Google account is reopened first, and the login continues even if that takes too long.
// Otherwise the overlay offers its buttons, and the countdown or a button takes over. Without an
// overlay, as in a refresh from the lobby, it continues directly.
Routine StartupChain::SignIn(bool isRefresh)
{
    if (GoogleController::HasStoredAccount()) {
        co_await Await(LoginRoad::Instance()->ReopenStoredAccount(), "the Google account", longestSignIn);
    } else if (m_welcomeOverlay && !IsServiceChosen()) {
        m_welcomeOverlay->ShowButtons();
        co_return m_welcomeOverlay->CountdownToGuestLogin();
    }
    LoginRoad::Instance()->ContinueLogin(isRefresh);
}

// Nobody gets past a required update. Any other is offered once in a run.
bool StartupChain::OfferNewVersion()
{
    const auto settings = LocalDataController::Instance();
    VersionData& latest = ModelManager::Instance()->versionData;
    latest.version = settings->GetSettingAsInt("LatestVersion", 0);
    latest.forceUpdate = settings->GetSettingAsBool("ForceUpdate", false);

    // The exchange stands first, so that the offer counts as made even when the update is
    // required.
    if (!std::exchange(m_hasOfferedVersion, true) || latest.forceUpdate)
        VersionController::CheckVersion(latest, VersionController::GetCurrentVersionCode(), {});
    return IsNewVersionShown();
}

// Waits until a step has called back, or has taken too long.
Task<> StartupChain::Await(Completion<> step, std::string name, double limit)
{
    try {
        // Only a timeout is swallowed. Other exceptions of the step reach the caller.
        co_await step.Within(limit);
    } catch (const engine::TimeoutError&) {
        LogError("The start goes on without " + name);
    }
}

void StartupChain::SetProgress(float progress)
{
    if (m_welcomeOverlay)
        m_welcomeOverlay->UpdateProgress(progress);
}

void StartupChain::BlockLobby()
{
    // A wait that the player hasn't left is kept, such as the one of RefreshAccount, which can't
    // be left.
    if (!m_welcomeOverlay && (!m_waiting || m_waiting.IsLeft()))
        WaitForSignIn();
}

void StartupChain::WaitForSignIn()
{
    m_waiting = Waiting::ForServer();
}

void StartupChain::EndWaiting()
{
    m_waiting = {};
}

void StartupChain::Finish()
{
    // Without an overlay there is no bar to fill, but the lobby still has to be entered, so the
    // same last step follows at once.
    EndWaiting();
    if (!m_welcomeOverlay)
        return HideWelcomeOverlay();
    m_welcomeOverlay->StopOverlayCloseTimer();
    m_welcomeOverlay->UpdateProgress(1, {this, &StartupChain::HideWelcomeOverlay});
}

void StartupChain::HideWelcomeOverlay()
{
    Reach(Milestone::WelcomeHiding);
    // The reference is cleared before the manager is called, so IsWelcomeOverlayShown is already
    // false while the overlay is being hidden.
    if (m_welcomeOverlay)
        OverlaysManager::Instance()->HideOverlay(std::exchange(m_welcomeOverlay, nullptr));
    Reach(Milestone::WelcomeHidden);

    const auto enter = [] { LobbyEntry::Instance()->PostWelcomeOverlay(); };
    const auto scenes = BaseAsyncSceneLoader::Instance();
    // A login can end while the game scene is open. Entering then waits until the lobby has
    // loaded.
    if (scenes->currentScene == BaseAsyncSceneLoader::ActiveScene::Game)
        scenes->LoadLobbyScene(enter, false);
    else
        enter();
    m_start = {}; // The way back to a running match has begun.
}

}
