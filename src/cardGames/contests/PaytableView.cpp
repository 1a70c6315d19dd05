#include "cardGames/contests/PaytableView.h"

#include "cardGames/contests/ContestRowLeaderboardView.h"
#include "foundation/Wording.h"

namespace cardGames {

REGISTER_COMPONENT(PaytableLineRowView, m_rank_range, m_winning_prize, m_medals)
REGISTER_COMPONENT(PaytableView, m_line)

void PaytableLineRowView::SetData(const ContestPaytableLine& line, const Contest& contest)
{
    ShowContestMedal(line.m_minRank, m_medals, m_rank_range);
    std::string range = std::to_string(line.m_minRank);
    if (line.m_maxRank != line.m_minRank)
        range += "-" + std::to_string(line.m_maxRank);
    m_rank_range->SetText(range);
    m_winning_prize->SetText(wording::ShortCoins(contest.CalculatePrize(line)));
}

void PaytableView::SetData(const Contest& contest)
{
    for (const auto& line : Object()->Children())
        line->Destroy();
    if (const ContestPaytableColumn* column = contest.FindActivePaytable())
        for (const ContestPaytableLine& line : column->m_lines)
            m_line->Make(Object())->Get<PaytableLineRowView>()->SetData(line, contest);
}

}
