/*
 * Drives the small views that show a contest's pool, time and buy-ins. The pool and the timer each
 * hold the contest and a routine that rewrites the label until there is nothing left to count.
 * Both SetData and OnEnabled start that routine, so it begins anew whenever the view is enabled.
 * The pool also restarts when the contest reports new dynamic data.
 */
#include "cardGames/contests/ContestWidgets.h"

#include "common/widgets/InfoBubbleContainer.h"
#include "engine/scene/NextFullSecond.h"
#include "foundation/DateUtils.h"
#include "foundation/Wording.h"

namespace cardGames {

REGISTER_COMPONENT(ContestJackPotView)
REGISTER_COMPONENT(ContestTimerView, m_timerText, m_lengthText, m_calculatingMask)
REGISTER_COMPONENT(ContestTableView, m_buyIns, m_infoBubbleContainer)

using Status = Contest::ContestStatus;

std::string ContestRankText(int rank)
{
    return rank == 0 ? "–" : std::to_string(rank);
}

// --- the pool

void ContestJackPotView::SetData(const std::shared_ptr<Contest>& contest)
{
    // The view must leave the previous contest before it takes the next, or updates of the old one
    // would still restart the count. This also prevents a second subscription when the same
    // contest is set again.
    if (m_contest)
        m_contest->OnContestDynamicDataUpdated.Remove(this, &ContestJackPotView::OnEnabled);
    m_contest = contest;
    m_contest->OnContestDynamicDataUpdated.Add(this, &ContestJackPotView::OnEnabled);
    OnEnabled();
}

void ContestJackPotView::OnEnabled()
{
    // The view can be enabled before SetData has given it a contest.
    if (m_contest)
        m_count = CountUp();
}

Routine ContestJackPotView::CountUp()
{
    constexpr double step = 0.03;
    const auto label = Get<ui::LabelBase>();
    while (true) {
        // Read anew in each round, so a changed pool or status takes effect while the count runs.
        const ContestJackpot& jackpot = m_contest->contestJackpot;
        const int64_t value = jackpot.ShownValue();
        label->SetText(wording::Coins(value));
        // Checked after the label is written, so the final value is on show when the routine ends.
        // Contests that are not running get their value once.
        if (m_contest->status != Status::Ongoing || value == jackpot.currValue)
            co_return;
        co_await Seconds(step);
    }
}

// --- the time

void ContestTimerView::SetData(const std::shared_ptr<Contest>& contest)
{
    m_contest = contest;
    if (m_lengthText)
        m_lengthText->SetText("Lasts " + wording::Duration(contest->durationSec));
    OnEnabled();
}

void ContestTimerView::OnEnabled()
{
    if (m_contest)
        m_timer = CountDown();
}

Routine ContestTimerView::CountDown()
{
    // Undoes what the end of an earlier countdown may have left: the mask shown and the time
    // hidden.
    if (m_calculatingMask)
        m_calculatingMask->SetActive(false);
    m_timerText->Object()->SetActive(true);
    const bool isOver = m_contest->status == Status::Completed;
    m_timerText->SetColour(ui::Theme::GetColour(isOver ? "sand" : "cream"));
    while (!isOver) {
        // Worked out from the stored end each time and not counted down by one, so a late tick
        // does not make the time drift.
        const int64_t seconds = DateUtils::TotalSeconds(m_contest->timeToSwitchStatus);
        if (seconds <= 0)
            break;
        m_timerText->SetText(wording::TimeLeft(seconds));
        co_await engine::NextFullSecond();
    }
    // A completed contest shows no time, and one whose time has run out shows a dash. If it was
    // ongoing and the view has a mask, the mask replaces that dash.
    m_timerText->SetText(isOver ? "" : "–");
    if (m_contest->status == Status::Ongoing && m_calculatingMask) {
        m_calculatingMask->SetActive(true);
        m_timerText->Object()->SetActive(false);
    }
}

// --- the tables

std::string BuyInsOf(const Contest& contest, std::string_view separator)
{
    const TableFilterData& filter = *contest.tableFilterData;
    const std::string least = wording::ShortAmount(filter.minBuyIn);
    // Equal bounds give a single amount. Bounds of 100 and 500 give both, joined by the separator.
    return filter.minBuyIn == filter.maxBuyIn
               ? least
               : Format("{0}{1}{2}", least, separator, wording::ShortAmount(filter.maxBuyIn));
}

void ContestTableView::SetData(const Contest& contest)
{
    m_buyIns->SetText(Format(m_buyIns->Pattern(), BuyInsOf(contest)));
}

void ContestTableView::HideAvailable()
{
    if (m_infoBubbleContainer)
        m_infoBubbleContainer->Hide();
}

}
