#include "rummy/popups/RummyServerNotices.h"

#include "common/marketing/IMSController.h"
#include "common/popups/ViewManager.h"
#include "foundation/BackendRequest.h"
#include "rummy/popups/RummyPopupManager.h"

namespace rummy {

using enum PopupManager::AddMode;

REGISTER_COMPONENT(RummyServerNotices)

namespace {

constexpr double betweenSaveNotices = 300;

}

void RummyServerNotices::OnCreated()
{
    foundation::ServerCannotSave.Add(this, &RummyServerNotices::ShowCannotSave);
}

void RummyServerNotices::ShowCannotSave()
{
    if (Clock::RealNow() < m_nextSaveNotice)
        return;
    m_nextSaveNotice = Clock::RealNow() + betweenSaveNotices;
    RummyPopupManager::Instance()->ShowMessagePopup(cannotSave, ShowAndKeepVisible);
}

void RummyServerNotices::ShowDisconnected(Command::Reason reason)
{
    RummyPopupManager::Instance()->ShowForceDisconnectedPopup(reason);
}

void RummyServerNotices::ShowBanned()
{
    RummyPopupManager::Instance()->ShowBanUserPopup(ShowAndRemove, CommonUser::AccountStatus::BanFromLogin);
}

void RummyServerNotices::ShowGameServerError(const std::string& code)
{
    RummyPopupManager::Instance()->ShowGameServerGeneralErrorPopup(code);
}

void RummyServerNotices::ShowInsufficientFunds(int64_t missingCoins)
{
    const auto marketing = IMSController::Instance();
    if (marketing && marketing->HandleInsufficientFunds(missingCoins, ShowAndRemove))
        return;
    const auto popups = RummyPopupManager::Instance();
    popups->ShowinsufficientFundsPopup(
        missingCoins, ShowAndRemove, {},
        {popups.Get(), [popups] { popups->ShowFreeCoinsPopup(ShowAndRemove, {}); }});
}

void RummyServerNotices::ShowNetworkError(std::function<void()> buttonAction, const std::string& text,
                                          const std::string& button)
{
    ViewManager::Instance()->ShowNetworkError(std::move(buttonAction), text, button);
}

}
