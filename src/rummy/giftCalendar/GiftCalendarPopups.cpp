#include "common/base/Log.h"
#include "common/marketing/IMSController.h"
#include "rummy/giftCalendar/IMSGiftCalendarPopup.h"
#include "rummy/popups/RummyPopupManager.h"

namespace rummy {

void RummyPopupManager::ShowRummyGiftCalendar(int planId)
{
    const auto plan = IMSGiftCalendarPopup::LoadDataModel(planId);
    if (plan && IMSController::Instance()->FindIZoneById(plan->FeatureIZoneId))
        Show<IMSGiftCalendarPopup>(AddMode::DontShowIfPopupShown, {}, plan);
    else
        LogWarning("No Gift Calendar data was found");
}

}
