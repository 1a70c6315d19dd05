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
    PopupManager::Instance()->ShowCashierIMSPopup(request.mode, false, false, PopupManager::OpenType::OTHER);
});

void IMSOpenCashierPopup::InstantiatePrefab()
{
    IMSPopup::InstantiatePrefab();
    WireButton(FindDeepChild(Object(), "actionBtn"), [] {
        PopupManager::Instance()->ShowCashierIMSPopup(PopupManager::AddMode::ShowAndRemove, false, false,
                                                      OpenType::OTHER);
    });
    int bestBonus = 0;
    if (const auto& cashier = ModelManager::Instance()->m_cashier) {
        for (const auto& package : cashier->m_cashier_packages)
            bestBonus = std::max(bestBonus, package->m_bonus);
    }
    SetDeepText(Object(), {"BonusText"}, wording::Percent(bestBonus));
}

}
