#pragma once

#include "cardGames/popups/OverlayBase.h"
#include "foundation/Callback.h"

namespace common {
class LoaderProgressBar;
}

namespace rummy {

// Covers the lobby while the player is being signed in. It shows the login's progress, and offers the sign-in
// choices on a device where nobody has played yet.
class WelcomeOverlay final : public OverlayBase {
    COMPONENT(WelcomeOverlay)

public:
    bool ClosesWithAll() const override { return false; } // The sign-in ends it.
    void Show(OverlaysManager* manager, OverlayClosedDelegate closed) override;

    // The bar never moves backwards. `onLoaderDone` runs when it is full, and replaces an earlier action.
    void UpdateProgress(float progress, Callback<> onLoaderDone = {});
    void ShowButtons();
    // Signs the player in as a guest if no choice is made in time.
    void CountdownToGuestLogin();
    // Ends the watchdog that uploads the log when the overlay stays for a minute.
    void StopOverlayCloseTimer() { m_closeWatchdog.Stop(); }

    void OnGuestLogin();
    void OnFacebookLogin();
    void OnAppleLogin();
    void OnGoogleLogin();
    void OnSupportClick();

private:
    void ShowProgressBar();
    void BeginSignIn();
    void OnSignInEnded(bool success);
    void OnLoaderDone();
    Routine OfferChoicesAgain();
    Routine SignInAsGuestLater();
    Routine TellOfWaiting();
    Routine WatchClose();
    void OnBackFromBackground(bool sessionTimeout, TimeSpan away);

    Ref<LoaderProgressBar> m_loader;
    Ref<ui::Image> m_bgImage;
    Ref<SceneObject> m_signInContainer;
    Ref<SceneObject> m_twoButtons;
    Ref<SceneObject> m_threeButtons;
    Ref<ui::CanvasGroup> m_loaderProgressCanvas;
    Ref<SceneObject> m_caption;
    Ref<SceneObject> m_waiting; // takes the caption's place

    Callback<> m_onLoaderDone;
    bool m_isFull = false;
    Routine m_choicesReturn;
    Routine m_logInAsGuestTimer;
    Routine m_waitingNotice;
    Routine m_closeWatchdog;
};

}
