/*
 * Passes the servers' notices on to the managers that show popups. Missing funds take a longer
 * way: marketing is asked first, and the game's own popup opens if marketing is absent, declines,
 * or later reports that its content is missing.
 */
#include "rummy/popups/RummyServerNotices.h"

#include "cardGames/account/BanUserPopup.h"
#include "cardGames/marketing/offers/IMSPopup.h"
#include "cardGames/store/InsufficientFundsPopup.h"
#include "common/marketing/IMSController.h"
#include "common/popups/GameServerGeneralErrorPopup.h"
#include "common/popups/SimplePopups.h"
#include "common/popups/ViewManager.h"
#include "rummy/popups/RummyPopupManager.h"

namespace rummy {

using enum PopupManager::AddMode;

REGISTER_COMPONENT(RummyServerNotices)

void RummyServerNotices::OnCreated()
{
    // Covers the case in which marketing has accepted the notice but then has no content to show.
    // Zones with another opening event are left alone.
    IMSPopup::ContentMissing.Add(this, [this](const IMSInteractionZone& zone) {
        if (zone.openingEvent == marketing::Event::InsufficientBalance)
            ShowInsufficientFundsPopup();
    });
}

void RummyServerNotices::ShowDisconnected(Command::Reason reason)
{
    RummyPopupManager::Instance()->ShowForceDisconnectedPopup(reason);
}

void RummyServerNotices::ShowBanned()
{
    PopupManager::Instance()->Show<BanUserPopup>(ShowAndRemove, {}, CommonUser::AccountStatus::BanFromLogin);
}

void RummyServerNotices::ShowGameServerError(const std::string& code)
{
    PopupManager::Instance()->Show<GameServerGeneralErrorPopup>(ShowAndRemove, {}, code);
}

void RummyServerNotices::ShowInsufficientFunds(int64_t missingCoins)
{
    // Stored before marketing is asked, because the handler of ContentMissing gets only the zone
    // and not the amount.
    m_missingCoins = missingCoins;
    const auto marketing = IMSController::Instance();
    if (!marketing || !marketing->HandleInsufficientFunds(missingCoins))
        ShowInsufficientFundsPopup();
}

void RummyServerNotices::ShowInsufficientFundsPopup()
{
    // Captures nothing, so the popup can call it later without depending on this component.
    const auto offerFreeCoins = [] {
        PopupManager::Instance()->ShowView<SimplePopup>("FreeCoinsPopup", ShowAndRemove);
    };
    PopupManager::Instance()->Show<InsufficientFundsPopup>(ShowAndRemove, {}, m_missingCoins,
                                                           Callback<>(Unowned(offerFreeCoins)));
}

void RummyServerNotices::ShowNetworkError(std::function<void()> buttonAction, const std::string& text,
                                          const std::string& button)
{
    ViewManager::Instance()->ShowNetworkError(std::move(buttonAction), text, button);
}

}
