/*
 * Shows the days, header, price and timer of a gift calendar inside its popup. Init comes first,
 * as it stores the popup that the later calls ask for prices and goods. UpdateView then takes each
 * new state of the calendar and draws everything from it. When the countdown runs out, the view
 * either draws itself again for the day that opens or tells the popup that the plan has ended.
 * Purchases, claims and the info button are passed on to the popup.
 */
#include "rummy/giftCalendar/GiftCalendarView.h"

#include "engine/motion/Animator.h"
#include "engine/ui/GridGroup.h"
#include "foundation/DateUtils.h"
#include "rummy/giftCalendar/GiftCalendarDayView.h"
#include "rummy/giftCalendar/GiftCalendarService.h"
#include "rummy/giftCalendar/IMSGiftCalendarPopup.h"

namespace rummy {

REGISTER_RECORD(LastCallPopUpData, openPopUpDay, animLayer, animState)
REGISTER_COMPONENT(GiftCalendarView, m_animator, m_days, m_day, m_headerText, m_planTimerHolder,
                   m_planTimerText, m_purchaseButton, m_purchaseText, m_claimDelay, m_headerNotPurchased,
                   m_headerOnItsWay, m_headerPurchased, m_headerNothingToClaim, m_headerFinished,
                   m_lastCallPopUpData, OnPurchase, OnInfoClick)

void GiftCalendarView::Init(const Ref<IMSGiftCalendarPopup>& popup, const GiftCalendar& calendar)
{
    m_popup = popup;
    // Set before UpdateView, so that a calendar bought earlier doesn't play the purchase animation
    // when it is opened.
    m_wasPurchased = calendar.IsPurchased();
    m_animator->Play(m_wasPurchased ? "AfterPurchase" : "BeforePurchase");
    // Has to run before CallLastBuyers, which reads the calendar that is stored here.
    UpdateView(calendar);
    CallLastBuyers();
}

// The server may sell a calendar with another number of days than the one that opens.
void GiftCalendarView::BuildWindows()
{
    const size_t days = m_calendar.Days().size();
    // The exchange empties the list before the loop below fills it again, so an index in the list
    // stays the index of its day.
    for (const auto& view : std::exchange(m_dayViews, {}))
        view->Object()->Destroy();
    for (size_t i = 0; i < days; ++i) {
        m_dayViews.push_back(m_day->Make<GiftCalendarDayView>(m_days->Object()));
        m_dayViews.back()->Initialize(this, int(i), m_calendar.Id());
    }
    ArrangeWindows(days);
}

// The front has eight places, of which the last one is the button's. More windows stand above the button.
void GiftCalendarView::ArrangeWindows(size_t days)
{
    constexpr size_t places = 8;
    constexpr float heightOfFront = 600, heightAboveButton = 410;
    // With 7 days, two rows of four leave the last place to the button. With 8 days no place is
    // left, so the windows move above it.
    const bool isBesideButton = days < places;
    const auto area = m_days->Object()->Parent();
    area->SetHeight(isBesideButton ? heightOfFront : heightAboveButton);
    // Gives the grid about the proportions of the area, so that the windows come out nearly
    // square. 24 days in a width of 820 give the root of 24 * 820 / 410 = 48, about 6.9, hence 7
    // columns and 4 rows.
    const float columns = std::sqrt(float(days) * area->Width() / heightAboveButton);
    m_days->SetColumns(isBesideButton ? int(places) / 2 : int(std::ceil(columns)));
}

void GiftCalendarView::CallLastBuyers()
{
    if (m_calendar.IsPurchased())
        return;
    const int day = m_calendar.LastOpenDay();
    // Only an entry for exactly this day counts. On days without an entry, or with an empty state,
    // the animation from Init goes on.
    const auto call = std::ranges::find(m_lastCallPopUpData, day, &LastCallPopUpData::openPopUpDay);
    if (call != m_lastCallPopUpData.end() && !call->animState.empty())
        m_animator->Play(call->animState, call->animLayer);
}

void GiftCalendarView::UpdateView(const GiftCalendar& calendar)
{
    m_calendar = calendar;
    const bool isPurchased = calendar.IsPurchased();
    // The flag changes only when the calendar is bought, so the animation plays once, at the step
    // from unsold to bought.
    if (isPurchased && !std::exchange(m_wasPurchased, true))
        m_animator->Play("Purchase");
    // Windows are kept while the number of days is the same, so that an update doesn't cut off
    // their animations. ShowDays relies on one window for each day.
    if (m_dayViews.size() != calendar.Days().size())
        BuildWindows();
    ShowDays();
    ShowHeader();
    m_purchaseButton->Object()->SetActive(!isPurchased && !IsOnItsWay());
    if (!isPurchased)
        m_purchaseText->SetText(Format(m_purchaseText->Pattern(), m_popup->GetPurchaseText()));
    CountDownTo(calendar.NextDate());
}

// The player has paid, and the server has yet to open it.
bool GiftCalendarView::IsOnItsWay() const
{
    return GiftCalendarService::Instance()->IsOnItsWay(m_calendar);
}

void GiftCalendarView::ShowDays()
{
    const bool isPurchased = m_calendar.IsPurchased();
    bool isNext = isPurchased; // only the next day to open counts down
    for (size_t i = 0; i < m_dayViews.size(); ++i) {
        const auto& stage = *m_calendar.Days().at(i);
        const bool isLocked = GiftCalendar::IsLocked(stage);
        m_dayViews[i]->UpdateStage(stage, m_popup->GetGoodsForStage(int(i)), isPurchased, isLocked && isNext);
        // The first locked day ends the search: if days 1 and 2 are open and 3 and 4 locked, only
        // day 3 gets the timer.
        isNext &= !isLocked;
    }
}

void GiftCalendarView::ShowHeader()
{
    // A paid calendar that hasn't opened yet still counts as not purchased, so it is checked
    // first, or it would get the header of the sale. The last case is a bought calendar whose
    // remaining gifts are still locked.
    m_headerText->SetText(IsOnItsWay()                     ? m_headerOnItsWay
                          : !m_calendar.IsPurchased()      ? m_headerNotPurchased
                          : m_calendar.AmountToClaim() > 0 ? m_headerPurchased
                          : m_calendar.IsFinished()        ? m_headerFinished
                                                           : m_headerNothingToClaim);
}

// Counts down to the end of the sale or of the calendar, and looks at the days again when the next one opens.
void GiftCalendarView::CountDownTo(int64_t end)
{
    // NextDate gives the end while the calendar is on sale or when no locked day is left.
    const bool isPlanTimer = end == m_calendar.End();
    // While a day is still to open, the timer in that day's window takes over.
    m_planTimerHolder->SetActive(isPlanTimer && !m_calendar.IsFinished());
    // The next day opens without new data, because IsLocked goes by the clock too. UpdateView then
    // starts the countdown to the day after it.
    m_countdown = DateUtils::CountDownTo(*this, end, m_planTimerText, "", [this, isPlanTimer] {
        if (isPlanTimer)
            m_popup->OnPlanEnded();
        else
            UpdateView(m_calendar);
    });
}

void GiftCalendarView::CollectStage(int index)
{
    // Blocks all days, so that no second claim starts during the delay. The next UpdateStage sets
    // the buttons again.
    for (const auto& day : m_dayViews)
        day->BlockClaimButton();
    m_claiming = ClaimSoon(index);
}

Routine GiftCalendarView::ClaimSoon(int index)
{
    // The clicked window plays its collecting animation meanwhile.
    co_await RealSeconds(m_claimDelay);
    m_popup->CollectStage(index);
}

void GiftCalendarView::OnPurchase()
{
    m_popup->PurchaseGiftCalendar();
}

void GiftCalendarView::OnInfoClick()
{
    m_popup->ShowInfo();
}

}
