#pragma once

#include "common/store/StorePackage.h"
#include "foundation/PaidPlan.h"

namespace rummy {

class GiftCalendar;

// Joins the gift calendar to marketing, which opens it, and lets the device remind the player of each new
// day.
class GiftCalendarService final : public Component, public SingleInstance<GiftCalendarService> {
    COMPONENT(GiftCalendarService)

public:
    // The player has paid for the calendar, and the server has yet to open it.
    bool IsOnItsWay(const GiftCalendar& calendar) const;

protected:
    void OnCreated() override;
    void OnFirstFrame() override;

private:
    void ScheduleReminders();
    void OnPurchaseCompleted(const StorePackage& package);

    foundation::PaidPlan m_paidPlan;
};

}
