#pragma once

#include "cardGames/account/SettingsPopup.h"

namespace rummy {

// The settings, with the sign-ins of this game's lobby. A sign-in or sign-out runs to its end and is
// remembered even if the popup is closed meanwhile.
class RummySettingsPopup final : public SettingsPopup {
    COMPONENT(RummySettingsPopup)

public:
    void Show(PopupManager* manager) override;

    void OnFacebookClick() override;
    void OnGoogleClick() override;
    void OnAppleClick() override;
    void OnPrivacyClick();
    void OnDeleteAccount();
    void LoginAfterQAEnvChanged();

private:
    void AskToSignOut(const std::string& service, Callback<> signOut);
    void SignOutOfFacebook();
    void SignInWithGoogle();
    void SignOutOfGoogle();

    Ref<SceneObject> m_sendLogsRow;
};

}
