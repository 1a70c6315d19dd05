/*
 * Draws one day of the calendar and takes the click on it. UpdateStage derives from the plan, the
 * purchase and the clock whether the day is open, and picks the animation to match. OnClaim relies
 * on that stored result and hands an open day to the calendar view, which does the claiming.
 */
#include "rummy/giftCalendar/GiftCalendarDayView.h"

#include "common/services/StateController.h"
#include "engine/motion/Animator.h"
#include "foundation/DateUtils.h"
#include "rummy/giftCalendar/GiftCalendarView.h"
#include "rummy/missions/ChallengeView.h"

namespace rummy {

REGISTER_COMPONENT(GiftCalendarDayView, m_animator, m_dayText, m_coinsText, m_goodsHolder, m_timerHolder,
                   m_timerText, m_claimButton, OnClaim)

namespace {

// An unlocked day plays its opening once.
bool IsSeenFirst(int planId, int day)
{
    // Asking also sets the mark, so this may be called only when the opening is about to play.
    return !StateController::Instance()->CheckAndSet(Format("{0}_day_{1}_opened", planId, day));
}

}

void GiftCalendarDayView::Initialize(const Ref<GiftCalendarView>& calendar, int index, int planId)
{
    m_calendar = calendar;
    m_index = index;
    m_planId = planId;
    m_dayText->SetText(Format(m_dayText->Pattern(), index + 1));
}

void GiftCalendarDayView::UpdateStage(const GiftCalendar::Day& stage, const GoodsPointer& goods,
                                      bool isPurchased, bool showTimer)
{
    constexpr int mostColumns = 2; // between the shutters
    ChallengeView::ShowPrize(*goods, m_coinsText, m_goodsHolder, mostColumns);
    const bool isAwarded = stage.stageStatus == stage.featureStageStatusAwarded;
    m_isOpen = isPurchased && !isAwarded && !GiftCalendar::IsLocked(stage);
    // Stays clickable on a locked day of a bought calendar, because OnClaim answers that click
    // with an animation of its own.
    m_claimButton->SetInteractable(isPurchased && !isAwarded);
    m_timerHolder->SetActive(showTimer);
    // An earlier countdown would otherwise go on after the day has opened.
    m_countdown.Stop();
    if (showTimer)
        m_countdown = DateUtils::CountDownTo(*this, stage.stageUnlockTime, m_timerText);
    // The order decides: a collected day comes first, then the closed ones. A locked day of a
    // bought calendar plays "CountingDown" if it is the next to open and "Locked" if it comes
    // later.
    if (isAwarded)
        m_animator->Play("Awarded");
    else if (!m_isOpen)
        m_animator->Play(showTimer ? "CountingDown" : isPurchased ? "Locked" : "DayNotPurchased");
    else if (m_animator->CurrentState() != "Unlock") // The purchase updates the view twice.
        m_animator->Play(IsSeenFirst(m_planId, m_index + 1) ? "Unlock" : "Unlocked");
}

void GiftCalendarDayView::BlockClaimButton()
{
    m_claimButton->SetInteractable(false);
}

void GiftCalendarDayView::OnClaim()
{
    if (!m_isOpen)
        return m_animator->Play("TryCollectLocked", 0);
    m_animator->Play("Collect");
    m_calendar->CollectStage(m_index);
}

}
