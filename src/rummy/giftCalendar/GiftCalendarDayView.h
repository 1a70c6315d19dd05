/*
 * Declares the window for a single day. The calendar view makes it from a template, calls
 * Initialize once and then UpdateStage whenever the calendar is drawn again.
 */
#pragma once

#include "common/goods/IMSGoodsList.h"
#include "rummy/giftCalendar/GiftCalendar.h"

namespace engine::motion {
class Animator;
}

namespace rummy {

class GiftCalendarView;

// One day of the gift calendar: a window whose shutters open in time.
class GiftCalendarDayView final : public Component {
    COMPONENT(GiftCalendarDayView)

public:
    void Initialize(const Ref<GiftCalendarView>& calendar, int index, int planId);
    void UpdateStage(const GiftCalendar::Day& stage, const GoodsPointer& goods, bool isPurchased,
                     bool showTimer);
    void BlockClaimButton();
    void OnClaim();

private:
    Ref<motion::Animator> m_animator;
    Ref<ui::LabelBase> m_dayText;
    Ref<ui::LabelBase> m_coinsText;
    Ref<SceneObject> m_goodsHolder;
    Ref<SceneObject> m_timerHolder;
    Ref<ui::LabelBase> m_timerText;
    Ref<ui::Button> m_claimButton;

    Ref<GiftCalendarView> m_calendar;
    // Counts from 0, while the label and the saved mark of the opening use the index plus 1.
    int m_index = 0;
    int m_planId = 0;
    bool m_isOpen = false; // it can be collected
    // Runs only while this window shows the timer.
    Routine m_countdown;
};

}
