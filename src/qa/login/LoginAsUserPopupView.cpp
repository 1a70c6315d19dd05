#include "qa/login/LoginAsUserPopupView.h"

#include "common/popups/PopupManager.h"
#include "engine/data/Numbers.h"
#include "engine/scene/Members.h"
#include "engine/ui/InputField.h"
#include "qa/login/LoginAsUserController.h"

namespace qa {

REGISTER_COMPONENT(LoginAsUserPopupView, m_userID, m_logInView, m_logOutView, OnLoginAsUser, OnLogout)

void LoginAsUserPopupView::OnCreated()
{
    PopupBase::OnCreated();
    const bool isOtherPlayer = LoginAsUserController::IsInLoginAsOtherUSerMode();
    m_logInView->SetActive(!isOtherPlayer);
    m_logOutView->SetActive(isOtherPlayer);
}

void LoginAsUserPopupView::OnLoginAsUser()
{
    HideThis();
    if (const auto id = engine::data::ParseNumber<int>(m_userID->Text()))
        LoginAsUserController::Instance()->LoginAsOtherUser(*id);
    else
        PopupManager::Instance()->ShowMessagePopup("Illegal UserID", PopupManager::AddMode::ShowAndKeep, true,
                                                   {}, "OK");
}

void LoginAsUserPopupView::OnLogout()
{
    HideThis();
    LoginAsUserController::Instance()->LogoutFromOtherUserMode();
}

}
