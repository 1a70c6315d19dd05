/*
 * Advertises the store with the highest bonus among its packages, and opens the cashier when its
 * button is pressed. The popup is filled when its prefab is instantiated. The second opener
 * registered here goes to the cashier directly, without this popup.
 */
#include "cardGames/store/IMSOpenCashierPopup.h"

#include "cardGames/marketing/offers/OfferPopup.h"
#include "cardGames/models/ModelManager.h"
#include "common/base/FindDeepChild.h"
#include "common/store/Cashier.h"
#include "foundation/Wording.h"

namespace cardGames {

REGISTER_COMPONENT(IMSOpenCashierPopup)

static const OfferPopup<IMSOpenCashierPopup> storeNews("OC");
static const OfferOpener store("CR", [](const OfferOpener::Request& request) {
    PopupManager::Instance()->ShowCashierIMSPopup(request.mode, false, false, PopupManager::OpenType::Other);
});

void IMSOpenCashierPopup::InstantiatePrefab()
{
    IMSPopup::InstantiatePrefab();
    WireButton(FindDeepChild(Object(), "actionBtn"), [] {
        PopupManager::Instance()->ShowCashierIMSPopup(PopupManager::AddMode::ShowAndRemove, false, false,
                                                      OpenType::Other);
    });
    // Zero stands if there is no cashier, no package or no positive bonus, and the text is then
    // made from it.
    int bestBonus = 0;
    if (const auto& cashier = ModelManager::Instance()->cashier) {
        for (const auto& package : cashier->cashierPackages)
            bestBonus = std::max(bestBonus, package->bonus);
    }
    SetDeepText(Object(), {"BonusText"}, wording::Percent(bestBonus));
}

}
