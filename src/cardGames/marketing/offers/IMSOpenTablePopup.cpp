#include "cardGames/marketing/offers/IMSOpenTablePopup.h"

#include "common/marketing/IMSController.h"

namespace cardGames {

REGISTER_COMPONENT(IMSOpenTablePopup)

void IMSOpenTablePopup::ButtonClicked(int index)
{
    IMSController::Instance()->ExecuteAction(m_iZone, index);
}

}
