#include "rummy/startup/WelcomeOverlay.h"

#include "cardGames/platform/signIn/SignInProvider.h"
#include "cardGames/services/WebExternalController.h"
#include "common/base/Log.h"
#include "common/content/RemoteAssetManager.h"
#include "common/platform/signIn/AppleController.h"
#include "common/services/BackgroundController.h"
#include "common/services/LocalDataController.h"
#include "common/services/LoggerController.h"
#include "common/services/StateController.h"
#include "common/startup/LoaderProgressBar.h"
#include "common/startup/StartWatch.h"
#include "rummy/startup/LoginRoad.h"

#include <limits>

namespace rummy {

namespace {

constexpr float loaderProgress = 0.5F; // where the loader scene has left the bar
constexpr double longestStay = 60;
constexpr double longestSilence = 8;

}

REGISTER_COMPONENT(WelcomeOverlay, m_loader, m_bgImage, m_signInContainer, m_twoButtons, m_threeButtons,
                   m_loaderProgressCanvas, m_caption, m_waiting, OnGuestLogin, OnFacebookLogin, OnAppleLogin,
                   OnGoogleLogin, OnSupportClick)

void WelcomeOverlay::Show(OverlaysManager* manager, OverlayClosedDelegate closed)
{
    OverlayBase::Show(manager, std::move(closed));
    m_closeWatchdog = WatchClose();
    BackgroundController::Instance()->OnBackFromBackground.Add(this, &WelcomeOverlay::OnBackFromBackground);
    m_loader->UpdateImmediate(loaderProgress);
    m_loader->OnLoaderDone.Add(this, &WelcomeOverlay::OnLoaderDone);
    if (const SpritePointer splash = RemoteAssetManager::Instance()->BgSprite()) {
        m_bgImage->SetSprite(splash);
        m_bgImage->Object()->SetActive(true);
    }
}

// --- progress

void WelcomeOverlay::UpdateProgress(float progress, Callback<> onLoaderDone)
{
    // A service that the player had given up may have answered, or the login goes on without a refused one.
    ShowProgressBar();
    m_loader->UpdateWithAnim(progress);
    m_waitingNotice = TellOfWaiting();
    m_onLoaderDone = std::move(onLoaderDone);
    // The bar reports only once, and a second login may have replaced the action that was waiting for it.
    if (m_isFull)
        OnLoaderDone();
}

// A request may take long before it counts as failed.
Routine WelcomeOverlay::TellOfWaiting()
{
    const auto show = [this](bool isWaiting) {
        m_caption->SetActive(!isWaiting);
        m_waiting->SetActive(isWaiting);
    };
    show(false);
    co_await RealSeconds(longestSilence);
    show(true);
}

void WelcomeOverlay::OnLoaderDone()
{
    m_isFull = true;
    std::exchange(m_onLoaderDone, {})();
}

// --- the sign-in choices

void WelcomeOverlay::ShowButtons()
{
    if (!LocalDataController::Instance()->GetSettingAsBool("SplashSignInEnabled", true) ||
        !StateController::Instance()->GetSignedInProvider().empty())
        return;
    m_loaderProgressCanvas->SetAlpha(0);
    m_signInContainer->SetActive(true);
    m_threeButtons->SetActive(AppleController::IsAvailable());
    m_twoButtons->SetActive(!AppleController::IsAvailable());
}

void WelcomeOverlay::ShowProgressBar()
{
    m_choicesReturn.Stop();
    m_logInAsGuestTimer.Stop();
    m_loaderProgressCanvas->SetAlpha(1);
    m_signInContainer->SetActive(false);
}

// The game waits for the player then, and not for the lobby.
void WelcomeOverlay::CountdownToGuestLogin()
{
    StartWatch::Instance()->StopLoginTimers();
    m_logInAsGuestTimer = SignInAsGuestLater();
}

Routine WelcomeOverlay::SignInAsGuestLater()
{
    co_await Seconds(
        std::clamp(LocalDataController::Instance()->GetSettingAsInt("EnterAsGuestOnSplash", 10), 1, 60));
    OnGuestLogin();
}

// Every choice ends the countdown and hides the others, so that only one sign-in runs.
void WelcomeOverlay::BeginSignIn()
{
    LoginRoad::Instance()->Withdraw();
    StartWatch::Instance()->StartLoginTimers();
    ShowProgressBar();
}

// The player may have closed the service's window, of which nobody tells the game.
Routine WelcomeOverlay::OfferChoicesAgain()
{
    co_await RealSeconds(longestSilence);
    ShowButtons();
}

void WelcomeOverlay::OnSignInEnded(bool success)
{
    // While Facebook is signed in, a login has failed, which the player has been told.
    if (success || SignIns::IsSignedInWith(SignInProvider::Facebook))
        return;
    ShowButtons();
    CountdownToGuestLogin();
}

void WelcomeOverlay::OnGuestLogin()
{
    BeginSignIn();
    StateController::Instance()->SetSignedInProvider(StateController::guestProvider);
    LoginRoad::Instance()->ContinueLogin();
}

void WelcomeOverlay::OnFacebookLogin()
{
    BeginSignIn();
    m_choicesReturn = OfferChoicesAgain();
    LoginRoad::Instance()->FacebookLogin({this, &WelcomeOverlay::OnSignInEnded}, false, true);
}

void WelcomeOverlay::OnAppleLogin()
{
    BeginSignIn();
    m_choicesReturn = OfferChoicesAgain();
    LoginRoad::Instance()->AppleLogin({this, &WelcomeOverlay::OnSignInEnded}, false);
}

void WelcomeOverlay::OnGoogleLogin()
{
    BeginSignIn();
    m_choicesReturn = OfferChoicesAgain();
    const auto ended = [this](bool success) {
        if (success)
            LoginRoad::Instance()->ContinueLogin();
        OnSignInEnded(success);
    };
    LoginRoad::Instance()->GoogleLogin({this, ended}, false, true);
}

void WelcomeOverlay::OnSupportClick()
{
    WebExternalController::OpenSupportPage(1, "");
}

// --- the watchdog

Routine WelcomeOverlay::WatchClose()
{
    co_await RealSeconds(longestStay);
    if (LocalDataController::Instance()->GetSettingAsBool("SendCloseOverlayTimerLog", true))
        LoggerController::Instance()->SendLogDataToServer("OverlayClose",
                                                          "The welcome has not closed after 60 seconds");
}

void WelcomeOverlay::OnBackFromBackground(bool, TimeSpan away)
{
    if (away.TotalSeconds() >
        LocalDataController::Instance()->GetSettingAsInt(
            "StopCloseOverlayLogOnBackFromBackgroundAfterSeconds", std::numeric_limits<int>::max()))
        StopOverlayCloseTimer();
}

}
