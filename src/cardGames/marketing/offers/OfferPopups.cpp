/*
 * Implements the functions of CardGamesPopupManager that open marketing popups. They name the
 * popup class for a zone and hand the mode, the closing callback and the zone to Show. The one for
 * variant rooms differs: it creates its popup inside the room and initialises it directly.
 */
#include "cardGames/marketing/offers/IMSAPOPopup.h"
#include "cardGames/marketing/offers/IMSBonusPopup.h"
#include "cardGames/marketing/offers/IMSInterstitialPopup.h"
#include "cardGames/marketing/offers/IMSMGAPPopup.h"
#include "cardGames/marketing/offers/IMSOpenTablePopup.h"
#include "cardGames/marketing/offers/IMSPOPopup.h"
#include "cardGames/marketing/offers/IMSTemplatePopup.h"
#include "cardGames/marketing/offers/RafflePOPopup.h"
#include "cardGames/popups/CardGamesPopupManager.h"
#include "cardGames/store/IMSOpenCashierPopup.h"
#include "common/base/FindDeepChild.h"

namespace cardGames {

void CardGamesPopupManager::ShowBonusIMSPopup(Mode mode, const Zone& zone, Closed closed)
{
    Show<IMSBonusPopup>(mode, closed, zone);
}

void CardGamesPopupManager::ShowIMSBundlePopup(Mode mode, const Zone& zone, Closed closed)
{
    Show<IMSBundlePopup>(mode, closed, zone);
}

void CardGamesPopupManager::ShowIMSTemplatePopup(Mode mode, const Zone& zone, Closed closed)
{
    Show<IMSTemplatePopup>(mode, closed, zone);
}

void CardGamesPopupManager::ShowRafflePOPopup(Mode mode, const Zone& zone, Closed closed)
{
    Show<RafflePOPopup>(mode, closed, zone);
}

void CardGamesPopupManager::ShowIMSMGAPPopup(const Zone& zone, Closed closed)
{
    // The mode is fixed, so callers can't queue this popup differently.
    Show<IMSMGAPPopup>(AddMode::ShowAndRemove, closed, zone);
}

void CardGamesPopupManager::ShowIMSOpenTablePopup(Mode mode, const Zone& zone, Closed closed)
{
    Show<IMSOpenTablePopup>(mode, closed, zone);
}

// Bypasses Show, so there is neither a mode nor a closing callback. The result is null if nothing
// below this manager is named "OT_Placeholder", and callers must expect that.
Ref<PopupBase> CardGamesPopupManager::ShowIMSOpenTableInVariantRoom(const Zone& zone)
{
    const auto placeholder = FindDeepChild(Object(), "OT_Placeholder");
    if (!placeholder)
        return nullptr;
    const auto popup = PopupPrefab("IMSOpenTablePopup")->Make<IMSOpenTablePopup>(placeholder);
    // Init is called by hand because Show is not involved. The last argument tells the popup that
    // it lives in a room, without a manager or a close button.
    popup->Init(zone, OpenType::OTHER, true);
    return popup;
}

void CardGamesPopupManager::ShowIMSOpenCashierPopup(Mode mode, const Zone& zone, Closed closed)
{
    Show<IMSOpenCashierPopup>(mode, closed, zone);
}

void CardGamesPopupManager::ShowIMSAPOPopup(Mode mode, const Zone& zone, Closed closed)
{
    Show<IMSAPOPopup>(mode, closed, zone);
}

void CardGamesPopupManager::ShowIMSPOPopup(Mode mode, const Zone& zone, Closed closed, OpenType openType)
{
    // The open type follows the zone, in the order in which IMSPopup::Init takes them.
    Show<IMSPOPopup>(mode, closed, zone, openType);
}

void CardGamesPopupManager::ShowImsInterstitialPopup(Mode mode, const Zone& zone, Closed closed)
{
    Show<IMSInterstitialPopup>(mode, closed, zone);
}

}
