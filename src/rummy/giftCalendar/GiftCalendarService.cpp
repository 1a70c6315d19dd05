#include "rummy/giftCalendar/GiftCalendarService.h"

#include "cardGames/lobby/Openers.h"
#include "common/marketing/IMSEvent.h"
#include "common/marketing/MESBase.h"
#include "rummy/giftCalendar/GiftCalendarBanner.h"
#include "rummy/popups/RummyPopupManager.h"

namespace rummy {

REGISTER_COMPONENT(GiftCalendarService)

void GiftCalendarService::OnCreated()
{
    Openers::Decisions.Add(this, MESBase::DECISION_SHOW_GIFTCALENDAR, [](const IMSDecision& decision) {
        RummyPopupManager::Instance()->ShowRummyGiftCalendar(
            decision.actionValue ? decision.actionValue->planId : 0);
    });
    Openers::Actions.Add(this, MESBase::ACTION_OPEN_GIFTCALENDAR, [](const Openers::Zone& zone, int index) {
        const auto& values = zone->action.values;
        RummyPopupManager::Instance()->ShowRummyGiftCalendar(
            size_t(index) < values.size() ? values[size_t(index)]->planId : 0);
    });
    Openers::InjectorsByAction.Add(this, MESBase::ACTION_OPEN_GIFTCALENDAR,
                                   [] { return std::make_shared<GiftCalendarBannerInjector>(); });
}

}
