#pragma once

namespace rummy {

// Joins the gift calendar to marketing, which opens it, and lets the device remind the player of each new
// day.
class GiftCalendarService final : public Component {
    COMPONENT(GiftCalendarService)

protected:
    void OnCreated() override;
    void OnFirstFrame() override;

private:
    void ScheduleReminders();
};

}
