#include "rummy/popups/RummyPopupManager.h"

namespace rummy {

void RummyPopupManager::ShowRummyGiftCalendar(int planId)
{
    Show("IMSGiftCalendarPopup", AddMode::DontShowIfPopupShown, {}, planId);
}

}
