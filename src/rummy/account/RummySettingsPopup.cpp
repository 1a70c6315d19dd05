#include "rummy/account/RummySettingsPopup.h"

#include "cardGames/account/DeleteAccountPopup.h"
#include "cardGames/lobby/LobbyContext.h"
#include "cardGames/platform/signIn/GoogleController.h"
#include "cardGames/platform/signIn/SignInProvider.h"
#include "common/platform/signIn/AppleController.h"
#include "common/platform/signIn/SignInButtons.h"
#include "common/popups/PopupManager.h"
#include "common/services/LocalDataController.h"
#include "common/services/StateController.h"
#include "rummy/lobby/menu/SupportLinks.h"
#include "rummy/startup/LobbyController.h"
#include "rummy/startup/LoginRoad.h"

namespace rummy {

using AddMode = PopupManager::AddMode;

REGISTER_COMPONENT(RummySettingsPopup, m_sendLogsRow, OnPrivacyClick, OnDeleteAccount, LoginAfterQAEnvChanged)

void RummySettingsPopup::Show(PopupManager* manager)
{
    // A tester who is signed in as another player keeps the accounts of this device as they are.
    disableFbConnectButton |= IsGameSceneActive() || StateController::Instance()->IsOtherPlayer();
    SettingsPopup::Show(manager);
    m_sendLogsRow->SetActive(
        LocalDataController::Instance()->GetSettingAsBool("IsShowSettingsLogsButton", true));
}

void RummySettingsPopup::OnFacebookClick()
{
    if (SignIns::IsSignedInWith(SignInProvider::Facebook))
        return AskToSignOut("Facebook", {this, &RummySettingsPopup::SignOutOfFacebook});
    m_facebookButton->SetMode(FacebookButton::ButtonMode::Waiting, false);
    const auto ended = [this](bool success) {
        if (success)
            HideWhenInFront();
        else
            ShowFacebookRow();
    };
    LoginRoad::Instance()->FacebookLogin({this, ended}, true, false);
}

// Where the account was only opened, the player becomes a new one. Elsewhere the same one goes on.
void RummySettingsPopup::AskToSignOut(const std::string& service, Callback<> signOut)
{
    const auto popups = PopupManager::Instance();
    const auto agreed = [popups, signOut] {
        popups->HideQuestionOverPopups();
        signOut();
    };
    popups->ShowQuestionOverPopups(
        "Sign out?",
        Format("Your progress stays with your {0} account.\nYou can sign in again at any time.", service),
        "Sign out", "Cancel", {this, agreed}, {popups.Get(), &PopupManager::HideQuestionOverPopups},
        PopupManager::questionOrder);
}

void RummySettingsPopup::SignOutOfFacebook()
{
    m_facebookButton->SetMode(FacebookButton::ButtonMode::Waiting, false);
    SignIns::RememberSignOut();
    LoginRoad::Instance()->FBLogOut({this, [this](bool) { HideWhenInFront(); }});
}

void RummySettingsPopup::OnGoogleClick()
{
    if (m_googleButton->CurrentMode() == GoogleButton::ButtonMode::Connect)
        SignInWithGoogle();
    else if (m_googleButton->CurrentMode() == GoogleButton::ButtonMode::SignOut)
        AskToSignOut("Google", {this, &RummySettingsPopup::SignOutOfGoogle});
}

// After a failure the popup stays for another try.
void RummySettingsPopup::SignInWithGoogle()
{
    const auto road = LoginRoad::Instance();
    m_googleButton->SetMode(GoogleButton::ButtonMode::Waiting);
    const auto ended = [popup = Ref<RummySettingsPopup>(this)](bool success) {
        if (popup && success)
            popup->HideWhenInFront();
        else if (popup)
            popup->m_googleButton->SetMode(GoogleButton::ButtonMode::Connect);
        if (success)
            LoginRoad::Instance()->ContinueLogin();
    };
    road->GoogleLogin({road.Get(), ended}, true, false);
}

void RummySettingsPopup::SignOutOfGoogle()
{
    GoogleController::Instance()->SignOut();
    SignIns::RememberSignOut();
    HideThis();
    LoginRoad::Instance()->ContinueLogin();
}

void RummySettingsPopup::OnAppleClick()
{
    if (!AppleController::IsAvailable())
        return PopupManager::Instance()->ShowMessagePopup(
            "This device can't sign in with Apple. Please choose another way.", AddMode::ShowAndRemove);
    m_appleButton->SetMode(AppleButton::ButtonMode::Waiting);
    LoginRoad::Instance()->AppleLogin({this, [this](bool) { HideWhenInFront(); }}, false);
}

void RummySettingsPopup::OnPrivacyClick()
{
    OpenPrivacyPolicy();
}

void RummySettingsPopup::OnDeleteAccount()
{
    PopupManager::Instance()->Show<DeleteAccountPopup>(AddMode::ShowAndRemove);
}

void RummySettingsPopup::LoginAfterQAEnvChanged()
{
    HideThis();
    LobbyController::Instance()->LoginAfterSessionTimeoutFromGameScene();
}

}
