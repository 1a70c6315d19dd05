/*
 * Shows the contest that counts for the player's table, and hides itself if there is none.
 * SetTable must come first, because ChooseContest needs the table; from then on each change of the
 * contest data chooses again. The chosen contest reports its own updates to ShowRank, while
 * Alternate switches the display between time and rank.
 */
#include "rummy/contests/ContestHatView.h"

#include "cardGames/contests/ContestWidgets.h"
#include "cardGames/contests/ContestsController.h"
#include "engine/motion/Tween.h"
#include "rummy/contests/RummyContestsController.h"

namespace rummy {

REGISTER_COMPONENT(ContestHatView, m_titleText, m_jackpot, m_timer, m_rank)

void ContestHatView::SetTable(std::shared_ptr<RummySitAndGoMatch> table)
{
    m_table = std::move(table);
    ContestsController::Instance()->contests.OnContestDataChanged.Add(this, &ContestHatView::ChooseContest);
    ChooseContest();
}

void ContestHatView::ChooseContest()
{
    // Contest 0 stands for none, so the first contest found counts as a new one.
    const int lastId = m_contest ? m_contest->id : 0;
    // The old subscription goes before the contest is replaced. Otherwise the same contest would
    // call ShowRank twice, or a former one would call it while m_contest is null.
    if (m_contest)
        m_contest->OnContestDynamicDataUpdated.Remove(this, &ContestHatView::ShowRank);
    m_contest = ContestsController::Instance()->UserOverContestMinLevel()
                    ? RummyContestsController::GetContestForMatch(*m_table)
                    : nullptr;
    Object()->SetActive(m_contest != nullptr);
    if (!m_contest)
        return;
    // Ranks of different contests can't be compared, so the arrows start afresh.
    if (m_contest->id != lastId)
        m_shownRank = 0;
    m_titleText->SetText(Format(m_titleText->Pattern(), m_contest->id));
    m_jackpot->SetData(m_contest);
    m_timer->SetData(m_contest);
    m_contest->OnContestDynamicDataUpdated.Add(this, &ContestHatView::ShowRank);
    ShowRank();
    m_alternation = Alternate();
}

void ContestHatView::ShowRank()
{
    const int rank = m_contest->rank;
    // A smaller number is a better rank: from 5 to 3 shows "Up", from 3 to 5 "Down". From 0, which
    // means no earlier rank, to 4 shows neither.
    const int before = std::exchange(m_shownRank, rank);
    m_rank->SetText(Format(m_rank->Pattern(), rank));
    Need("Rank/Up")->SetActive(rank < before);
    Need("Rank/Down")->SetActive(before > 0 && rank > before);
}

void ContestHatView::OnEnabled()
{
    if (m_contest)
        m_alternation = Alternate();
}

// A player without points has no rank to show.
Routine ContestHatView::Alternate()
{
    constexpr double shownFor = 5;
    constexpr double fadeTime = 0.5;
    const auto rank = m_rank->Object();
    const auto time = m_timer->Object();
    // Fades without duration set the starting state, because a restart may find the labels in the
    // middle of a change.
    motion::Fade(rank, 0, 0);
    motion::Fade(time, 1, 0);
    while (true) {
        co_await Seconds(shownFor);
        // The rank is read anew after each wait. While it is 0, the time simply stays for another
        // 5 seconds.
        if (m_contest->rank == 0)
            continue;
        motion::Fade(time, 0, fadeTime);
        motion::Fade(rank, 1, fadeTime);
        co_await Seconds(shownFor);
        motion::Fade(rank, 0, fadeTime);
        motion::Fade(time, 1, fadeTime);
    }
}

}
