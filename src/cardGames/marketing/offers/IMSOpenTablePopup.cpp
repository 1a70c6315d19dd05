#include "cardGames/marketing/offers/IMSOpenTablePopup.h"

#include "cardGames/marketing/offers/OfferPopup.h"
#include "common/marketing/IMSController.h"

namespace cardGames {

REGISTER_COMPONENT(IMSOpenTablePopup)

static const OfferPopup<IMSOpenTablePopup> tableOffer("OT");

void IMSOpenTablePopup::ButtonClicked(int index)
{
    IMSController::Instance()->ExecuteAction(m_iZone, index);
}

}
