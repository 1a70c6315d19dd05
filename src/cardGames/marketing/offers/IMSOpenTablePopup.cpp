/*
 * Makes the popup for the "OT" offer available, builds it inside an open variant room when asked,
 * and hands each pressed index to marketing together with the popup's zone.
 */
#include "cardGames/marketing/offers/IMSOpenTablePopup.h"

#include "cardGames/marketing/offers/OfferPopup.h"
#include "common/base/FindDeepChild.h"
#include "common/marketing/IMSController.h"

namespace cardGames {

REGISTER_COMPONENT(IMSOpenTablePopup)

static const OfferPopup<IMSOpenTablePopup> tableOffer("OT");

void IMSOpenTablePopup::OpenInVariantRoom(const ZonePointer& zone)
{
    // Without the placeholder below the popup root, nothing is created or loaded.
    const auto popups = PopupManager::Instance();
    if (const auto place = FindDeepChild(popups->Object(), "OT_Placeholder"))
        popups->PopupPrefab("IMSOpenTablePopup")
            ->Make<IMSOpenTablePopup>(place)
            ->Init(zone, OpenType::Other, true);
}

void IMSOpenTablePopup::OnClick(int index)
{
    IMSController::Instance()->ExecuteAction(m_iZone, index);
}

}
