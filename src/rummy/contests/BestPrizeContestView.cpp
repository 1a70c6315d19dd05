/*
 * Shows one contest in labels that are found by name, and works with whichever of them the content
 * has. ChooseContest runs at creation, on enabling, when the contest data changes and when a
 * countdown ends. If it finds a different contest, it fills the labels, starts CountDown and
 * raises OnContestChanged. CountDown updates the time every second and at the end either gives way
 * to the next contest or shows that this one is over.
 */
#include "rummy/contests/BestPrizeContestView.h"

#include "cardGames/contests/ContestWidgets.h"
#include "cardGames/contests/ContestsController.h"
#include "common/base/FindDeepChild.h"
#include "common/base/Log.h"
#include "engine/scene/NextFullSecond.h"
#include "foundation/DateUtils.h"
#include "foundation/Wording.h"
#include "rummy/models/RummySitAndGoMatch.h"
#include "rummy/models/RummyTableFilterData.h"
#include "rummy/models/TableTexts.h"

namespace rummy {

REGISTER_COMPONENT(BestPrizeContestView)

namespace {

// Empty if the contest has no rummy filter. The temporary match only carries the game type to
// GameTitle.
std::string TablesOf(const Contest& contest)
{
    const auto* filter = dynamic_cast<const RummyTableFilterData*>(contest.tableFilterData.get());
    if (!filter)
        return {};
    RummySitAndGoMatch table;
    table.gameType = filter->gameType;
    return Format("{0}, {1}", GameTitle(table), BuyInsOf(contest, "–"));
}

}

void BestPrizeContestView::OnCreated()
{
    m_futureContestFlag = FindDeepChild(Object(), "FutureContestFlag");
    m_timerText = FindDeep<ui::LabelBase>(Object(), "TimerText");
    m_contestEndText = FindDeep<ui::LabelBase>(Object(), "ContestEndText");
    m_jackpotText = FindDeep<ui::LabelBase>(Object(), "JackpotText");
    // The jackpot view has to be added before the first ChooseContest, which fetches it from this
    // object.
    if (m_jackpotText)
        m_jackpotText->Object()->Add<ContestJackPotView>();
    ContestsController::Instance()->contests.OnContestDataChanged.Add(this,
                                                                      &BestPrizeContestView::ChooseContest);
    ChooseContest();
}

void BestPrizeContestView::OnEnabled()
{
    if (!m_contest)
        return;
    // For an unchanged contest ChooseContest starts no countdown, so one is started here.
    ChooseContest();
    m_timer = CountDown();
}

void BestPrizeContestView::ChooseContest()
{
    const ContestsList& contests = ContestsController::Instance()->contests;
    // A future contest is considered only while the flag exists and is visible. If there is none,
    // the best ongoing contest takes its place.
    const bool wantsFuture = m_futureContestFlag && m_futureContestFlag->IsShown();
    auto best = wantsFuture ? contests.HighestPrizeFutureContest() : nullptr;
    if (!best)
        best = contests.HighestPrizeOngoingContest();
    if (!m_contest && !best) {
        Log("No contest runs that a banner could show");
        return Show(false);
    }
    // Keeps the present contest if nothing better is known. CountDown relies on this: an unchanged
    // m_contest tells it that no successor was found.
    if (!best || best == m_contest)
        return;
    m_contest = best;
    if (m_jackpotText)
        m_jackpotText->Object()->Get<ContestJackPotView>()->SetData(m_contest);
    if (const auto tables = FindDeep<ui::LabelBase>(Object(), "TablesText"))
        tables->SetText(TablesOf(*m_contest));
    m_timer = CountDown();
    OnContestChanged.Raise();
}

void BestPrizeContestView::Show(bool isRunning)
{
    for (const auto& label : {m_timerText, m_jackpotText})
        if (label)
            label->Object()->SetActive(isRunning);
    SetDeepActive(Object(), "TablesText", isRunning);
    if (m_contestEndText)
        m_contestEndText->Object()->SetActive(!isRunning);
    if (!isRunning)
        SetDeepActive(Object(), "PlayToJoinText", false);
}

Routine BestPrizeContestView::CountDown()
{
    Show(true);
    while (m_contest->timeToSwitchStatus >= DateTime::LocalNow()) {
        if (m_timerText)
            m_timerText->SetText(wording::TimeLeft(DateUtils::TotalSeconds(m_contest->timeToSwitchStatus)));
        co_await engine::NextFullSecond();
    }
    // If ChooseContest has switched to another contest, it has also started a countdown for it,
    // and this one must end without touching the labels again.
    const auto over = m_contest;
    ChooseContest();
    if (m_contest != over)
        co_return;
    // The switch time is the start for a future contest and the end for an ongoing one, so the
    // status decides which text fits.
    const bool hasBegun = m_contest->status == Contest::ContestStatus::Future;
    if (m_contestEndText)
        m_contestEndText->SetText(hasBegun ? "This contest has begun."
                                           : "This contest has ended.\nThe next ones are on their way.");
    Show(false);
    // Show(false) has just hidden the timer, so it is made visible again after that call. This
    // applies only to a contest that has ended, and only if a text was given.
    if (m_timerText && !timerTextAtEnd.empty() && !hasBegun) {
        m_timerText->SetText(timerTextAtEnd);
        m_timerText->Object()->SetActive(true);
    }
}

}
