#pragma once

namespace rummy {

// Joins the gift calendar to marketing, which opens it.
class GiftCalendarService final : public Component {
    COMPONENT(GiftCalendarService)

protected:
    void OnCreated() override;
};

}
