/*
 * Declares the view of a whole calendar and the entries for its last call. The view holds the
 * calendar it was last given and one window for each day, and leaves buying and claiming to its
 * popup. Its two routines delay a claim and count down to the next change.
 */
#pragma once

#include "rummy/giftCalendar/GiftCalendar.h"

namespace engine::motion {
class Animator;
}
namespace engine::ui {
class GridGroup;
}

namespace rummy {

class GiftCalendarDayView;
class IMSGiftCalendarPopup;

// Late in the sale, the view says that it ends.
struct LastCallPopUpData {
    static const engine::MemberLists& Members();

    int openPopUpDay = 0; // The first day of the sale is 1.
    int animLayer = 0;
    // An entry with an empty state plays nothing.
    std::string animState{};
};

// The days of the gift calendar, with its price before it is bought.
class GiftCalendarView final : public Component {
    COMPONENT(GiftCalendarView)

public:
    void Init(const Ref<IMSGiftCalendarPopup>& popup, const GiftCalendar& calendar);
    // Needs Init first, since it asks the popup for the price and the goods.
    void UpdateView(const GiftCalendar& calendar);
    void CollectStage(int index);
    void OnPurchase();
    void OnInfoClick();

private:
    void BuildWindows();
    void ArrangeWindows(size_t days);
    bool IsOnItsWay() const;
    void ShowDays();
    void ShowHeader();
    void CallLastBuyers();
    Routine ClaimSoon(int index);
    void CountDownTo(int64_t end);

    Ref<motion::Animator> m_animator;
    Ref<ui::GridGroup> m_days;
    TemplatePointer m_day;
    Ref<ui::LabelBase> m_headerText;
    Ref<SceneObject> m_planTimerHolder;
    Ref<ui::LabelBase> m_planTimerText;
    Ref<ui::Button> m_purchaseButton;
    Ref<ui::LabelBase> m_purchaseText;
    // In seconds of real time, between the click on a day and its claim.
    float m_claimDelay = 0.5F;
    std::string m_headerNotPurchased;
    std::string m_headerOnItsWay;
    std::string m_headerPurchased;
    std::string m_headerNothingToClaim;
    std::string m_headerFinished;
    std::vector<LastCallPopUpData> m_lastCallPopUpData;

    Ref<IMSGiftCalendarPopup> m_popup;
    GiftCalendar m_calendar;
    // In the order of the days, so an index is valid for both lists.
    std::vector<Ref<GiftCalendarDayView>> m_dayViews;
    // Remembers the last known state, which tells a fresh purchase from an old one.
    bool m_wasPurchased = false;
    Routine m_claiming;
    Routine m_countdown;
};

}
