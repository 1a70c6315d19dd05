#pragma once

#include "cardGames/marketing/banners/IMSBannerInjector.h"

namespace rummy {

// Shows in a banner how many gifts of the calendar wait, and the time until something changes.
class GiftCalendarBanner final : public Component {
    COMPONENT(GiftCalendarBanner)

public:
    int planId = 0;

protected:
    void OnEnabled() override;

private:
    Routine KeepUpToDate();

    Routine m_update;
};

class GiftCalendarBannerInjector final : public IMSBannerInjector {
private:
    void BannerInject() override;
    void ManageTimer() override {} // the plan's, not the zone's
};

}
