/*
 * Turns the avatar stored for one sign-in service into an offer to use that service again, and
 * sends a press of the button down the matching login of LoginRoad. Init has to run first, because
 * it fixes the service on which OnConnect and OnSignInEnded decide. The result of the login comes
 * back to OnSignInEnded.
 */
#include "rummy/startup/PlatformsReconnectPopup.h"

#include "cardGames/avatars/MAvatarController.h"
#include "cardGames/avatars/MAvatarView.h"
#include "common/platform/signIn/AppleController.h"
#include "common/popups/PopupManager.h"
#include "rummy/startup/LoginRoad.h"

namespace rummy {

REGISTER_COMPONENT(PlatformsReconnectPopup, m_message, m_btnText, m_nickname, m_avatarView, OnConnect)

void PlatformsReconnectPopup::Init(SignInProvider provider)
{
    m_provider = provider;
    m_message->SetText(
        Format("You have played here with {0} before.\nSign in again to play with this account.", provider));
    m_btnText->SetText(Format("Sign in with {0}", provider));
    const auto avatar = MAvatarController::DeserializeAvatarData(SignIns::StoredAvatar(provider));
    m_avatarView->SetAvatarModel(avatar);
    m_nickname->SetText(avatar->nickName);
}

void PlatformsReconnectPopup::OnConnect()
{
    const auto road = LoginRoad::Instance();
    const LoginRoad::SignInCallback ended{this, &PlatformsReconnectPopup::OnSignInEnded};
    switch (m_provider) {
    case SignInProvider::Facebook:
        return road->FacebookLogin(ended, true, false);
    case SignInProvider::Google:
        return road->GoogleLogin(ended, true, false);
    case SignInProvider::Apple:
        // On a device without Apple's sign-in no login starts, so OnSignInEnded isn't called and
        // the player gets a message instead.
        if (AppleController::IsAvailable())
            return road->AppleLogin(ended, true);
        return m_manager->ShowMessagePopup("This device can't sign in with Apple. Please choose another way.",
                                           PopupManager::AddMode::ShowAndRemove);
    }
}

// After a failure the popup stays for another try.
void PlatformsReconnectPopup::OnSignInEnded(bool success)
{
    if (!success)
        return;
    // Of the three services, Google alone is continued from here. After the other two, a success
    // just hides the popup.
    if (m_provider == SignInProvider::Google)
        LoginRoad::Instance()->ContinueLogin();
    HideWhenInFront();
}

void PlatformsReconnectPopup::OnClose()
{
    HideThis();
    SignIns::DeclineReconnects();
}

}
