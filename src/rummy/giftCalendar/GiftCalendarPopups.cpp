/*
 * Opens the popup for a plan id, or for the first calendar with the id 0, provided that the
 * calendar has not ended and its zone is known.
 */
#include "common/base/Log.h"
#include "common/marketing/IMSController.h"
#include "rummy/giftCalendar/IMSGiftCalendarPopup.h"
#include "rummy/popups/RummyPopupManager.h"

namespace rummy {

void RummyPopupManager::ShowRummyGiftCalendar(int planId)
{
    const auto calendar = GiftCalendar::Find(planId);
    if (calendar && IMSController::Instance()->FindIZoneById(calendar.Zone()))
        Show<IMSGiftCalendarPopup>(AddMode::DontShowIfPopupShown, {}, calendar);
    else
        LogWarning("No Gift Calendar data was found");
}

}
