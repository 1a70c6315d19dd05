#include "rummy/giftCalendar/GiftCalendarView.h"

#include "common/base/DateUtils.h"
#include "engine/data/NextFullSecond.h"
#include "engine/motion/Animator.h"
#include "rummy/giftCalendar/GiftCalendarDayView.h"
#include "rummy/giftCalendar/IMSGiftCalendarPopup.h"

namespace rummy {

REGISTER_COMPONENT(GiftCalendarView, m_animator, m_daysHolder, m_day, m_headerText, m_planTimerHolder,
                   m_planTimerText, m_purchaseButton, m_purchaseText, m_claimDelay, m_headerNotPurchased,
                   m_headerPurchased, m_headerNothingToClaim, PurchaseClicked, InfoClicked)

void GiftCalendarView::Init(const Ref<IMSGiftCalendarPopup>& popup, const Plan& plan)
{
    m_popup = popup;
    m_wasPurchased = IMSGiftCalendarPopup::IsPurchased(*plan);
    m_animator->Play(m_wasPurchased ? "AfterPurchase" : "BeforePurchase");
    for (size_t i = 0; i < IMSGiftCalendarPopup::DaysOf(*plan).size(); ++i) {
        m_dayViews.push_back(m_day->Make<GiftCalendarDayView>(m_daysHolder));
        m_dayViews.back()->Initialize(this, int(i), plan->FeaturePlanId);
    }
    UpdateView(plan);
}

void GiftCalendarView::UpdateView(const Plan& plan)
{
    m_plan = plan;
    const bool isPurchased = IMSGiftCalendarPopup::IsPurchased(*plan);
    if (isPurchased && !std::exchange(m_wasPurchased, true))
        m_animator->Play("Purchase");
    ShowDays();
    ShowHeader();
    m_purchaseButton->Object()->SetActive(!isPurchased);
    if (!isPurchased)
        m_purchaseText->SetText(Format(m_purchaseText->Pattern(), m_popup->GetPurchaseText()));
    m_countdown = CountDown(IMSGiftCalendarPopup::NextDateOf(*plan));
}

void GiftCalendarView::ShowDays()
{
    const bool isPurchased = IMSGiftCalendarPopup::IsPurchased(*m_plan);
    bool isNext = isPurchased; // only the next day to open counts down
    for (size_t i = 0; i < m_dayViews.size(); ++i) {
        const auto& stage = *IMSGiftCalendarPopup::DaysOf(*m_plan).at(i);
        const bool isLocked = IMSGiftCalendarPopup::IsStageLocked(stage);
        m_dayViews[i]->UpdateStage(stage, m_popup->GetGoodsForStage(int(i)), isPurchased, isLocked && isNext);
        isNext &= !isLocked;
    }
}

void GiftCalendarView::ShowHeader()
{
    m_headerText->SetText(!IMSGiftCalendarPopup::IsPurchased(*m_plan)        ? m_headerNotPurchased
                          : IMSGiftCalendarPopup::AmountToClaim(*m_plan) > 0 ? m_headerPurchased
                                                                             : m_headerNothingToClaim);
}

// Counts down to the end of the sale or of the calendar, and looks at the days again when the next one opens.
Routine GiftCalendarView::CountDown(int64_t end)
{
    const bool isPlanTimer = end == m_plan->FeatureEndDate;
    m_planTimerHolder->SetActive(isPlanTimer);
    for (int64_t left = end - Clock::UnixSeconds(); left > 0; left = end - Clock::UnixSeconds()) {
        m_planTimerText->SetText(DateUtils::ConvertSecondsToDateOrDays(left));
        co_await engine::data::NextFullSecond();
    }
    if (isPlanTimer)
        m_popup->CloseButtonClicked();
    else
        UpdateView(m_plan);
}

void GiftCalendarView::CollectStage(int index)
{
    for (const auto& day : m_dayViews)
        day->BlockClaimButton();
    m_claiming = ClaimSoon(index);
}

Routine GiftCalendarView::ClaimSoon(int index)
{
    co_await RealSeconds(m_claimDelay);
    m_popup->CollectStage(index);
}

void GiftCalendarView::PurchaseClicked()
{
    m_popup->PurchaseGiftCalendar();
}

void GiftCalendarView::InfoClicked()
{
    m_popup->ShowInfo();
}

}
