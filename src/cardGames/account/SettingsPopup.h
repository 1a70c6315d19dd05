#pragma once

#include "common/popups/PopupBase.h"

namespace engine::ui {
class Slider;
class Toggle;
}

namespace common {
class AppleButton;
class FacebookButton;
class GoogleButton;
}

namespace cardGames {

enum class SignInProvider;

// Sets the volumes and the notifications, and shows with which service the player is signed in. Each game
// derives the popup that carries out the sign-ins.
class SettingsPopup : public PopupBase {
    COMPONENT(SettingsPopup)

public:
    static constexpr const char* facebookConnectTextMsg = "Sign in with Facebook";

    void Init(bool disableSignIn = false) { disableFbConnectButton = disableSignIn; }
    void Show(PopupManager* manager) override;

    // --- sound. A channel follows its slider at once, and its volume is saved on release.
    void UpdateSFXSlider(float volume);
    void UpdateMusicSlider(float volume);
    void Close() override;
    void OnPointerUp();
    void OnNotificationsClick(bool isOn);
    void OnFullScreenClick(bool isOn);

    // --- signing in and out
    virtual void OnFacebookClick() {}
    virtual void OnGoogleClick() {}
    virtual void OnAppleClick() {}
    // Signs in to the platform's game service, or out of it. Show hides the row of this button.
    void OnGameCenterClick();

    // --- for testers
    void OnSendPlayerLog();
    void OnLoginAsUserID();

    bool disableFbConnectButton = false; // disables the buttons of all services

protected:
    void OnFirstFrame() override;
    void OnFrame() override;
    void ShowFacebookRow();

    Ref<FacebookButton> m_facebookButton;
    Ref<GoogleButton> m_googleButton;
    Ref<AppleButton> m_appleButton;

private:
    void ShowSoundSettings();
    void SetButtons();
    bool IsUsable(SignInProvider provider) const;
    void ShowGameCenterWaiting(bool isWaiting);
    void GameCenterLoginEnded(bool success);
    void ShowAccount();
    void PlaySliderSetToMin(const Ref<ui::Slider>& slider);
    void PlaySliderSetToMax(const Ref<ui::Slider>& slider);

    Ref<ui::Slider> m_sfxSlider;
    Ref<ui::Slider> m_musicSlider;
    Ref<ui::Toggle> m_notificationsToggle;
    Ref<ui::Toggle> m_fullScreenToggle;
    Ref<ui::LabelBase> m_facebookText;
    Ref<ui::LabelBase> m_googleText;
    Ref<SceneObject> m_appleRow;
    Ref<SceneObject> m_gameCenterRow;
    Ref<ui::Button> m_gameCenterButton;
    Ref<ui::LabelBase> m_gameCenterButtonText;
    Ref<SceneObject> m_gameCenterLoadingIndication;
    Ref<ui::LabelBase> m_gameCenterPlayerText;
    Ref<ui::LabelBase> m_userIdText;
    Ref<SceneObject> m_deleteAccountText;
    Ref<SceneObject> m_sendLogBtn;
    Ref<SceneObject> m_loginAsUserButton;

    float m_sfxOld = 0; // as last saved
    float m_musicOld = 0;
};

}
