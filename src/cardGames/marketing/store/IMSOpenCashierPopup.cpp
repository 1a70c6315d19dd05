/*
 * Shows the highest bonus among the cashier's packages and opens the cashier when the action
 * button is pressed. The offer opener at file scope skips the popup and opens the cashier
 * directly, in the mode that the request asks for.
 */
#include "cardGames/marketing/store/IMSOpenCashierPopup.h"

#include "cardGames/marketing/offers/OfferPopup.h"
#include "cardGames/marketing/store/IMSCashierPopup.h"
#include "cardGames/models/ModelManager.h"
#include "common/base/FindDeepChild.h"
#include "common/store/Cashier.h"
#include "foundation/Wording.h"

namespace cardGames {

REGISTER_COMPONENT(IMSOpenCashierPopup)

static const OfferPopup<IMSOpenCashierPopup> storeNews("OC");
static const OfferOpener store("CR", [](const OfferOpener::Request& request) {
    IMSCashierPopup::Open(request.mode);
});

void IMSOpenCashierPopup::InstantiatePrefab()
{
    IMSPopup::InstantiatePrefab();
    WireButton(FindDeepChild(Object(), "actionBtn"),
               [] { IMSCashierPopup::Open(PopupManager::AddMode::ShowAndRemove); });
    // Stays 0 without a cashier or without packages. Bonuses of 10, 50 and 25 give 50.
    int bestBonus = 0;
    if (const auto& cashier = ModelManager::Instance()->cashier) {
        for (const auto& package : cashier->cashierPackages)
            bestBonus = std::max(bestBonus, package->bonus);
    }
    SetDeepText(Object(), {"BonusText"}, wording::Percent(bestBonus));
}

}
