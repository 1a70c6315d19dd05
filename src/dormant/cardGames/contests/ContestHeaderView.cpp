/*
 * Passes a contest on to the timer and jackpot views and keeps a badge with the number of contests
 * whose prizes can be claimed. That number comes from the contests controller and not from the
 * contest shown, so it must be refreshed separately when claims change it.
 */
#include "dormant/cardGames/contests/ContestHeaderView.h"

#include "cardGames/contests/ContestWidgets.h"
#include "cardGames/contests/ContestsController.h"
#include "engine/ui/Toggle.h"

namespace cardGames {

REGISTER_COMPONENT(ContestHeaderView, m_contestTimerView, m_contestJackPotView, m_unclaimedCounter,
                   m_unclaimedCounterText, OnContestInfoClicked)
REGISTER_COMPONENT(ContestReminderView)

void ContestHeaderView::SetData(const std::shared_ptr<Contest>& contest)
{
    m_contestTimerView->SetData(contest);
    m_contestJackPotView->SetData(contest);
    SetUnclaimedCounterState();
}

void ContestHeaderView::SetUnclaimedCounterState()
{
    const size_t prizes = ContestsController::Instance()->ToClaimContests().size();
    m_unclaimedCounterText->SetText(std::to_string(prizes));
    m_unclaimedCounter->SetActive(prizes > 0);
}

void ContestHeaderView::OnContestInfoClicked()
{
    ContestsController::Instance()->ShowContestsPopup();
    // Opening the popup claims nothing by itself, so the badge returns at the next
    // SetUnclaimedCounterState if prizes are still waiting.
    HideUnclaimedCounter();
}

void ContestReminderView::SetData(const Contest& contest)
{
    Get<ui::Toggle>()->SetSilently(contest.remindMe);
}

}
