/*
 * Fills a contest's paytable: the table replaces its rows with one for each line of the active
 * column, and each row shows the line's medal, ranks and calculated prize.
 */
#include "cardGames/contests/PaytableView.h"

#include "cardGames/contests/ContestRowLeaderboardView.h"
#include "foundation/Wording.h"

namespace cardGames {

REGISTER_COMPONENT(PaytableLineRowView, m_rankRange, m_winningPrize, m_medals)
REGISTER_COMPONENT(PaytableView, m_line)

void PaytableLineRowView::SetData(const ContestPaytableLine& line, const Contest& contest)
{
    ShowContestMedal(line.minRank, m_medals, m_rankRange);
    std::string range = std::to_string(line.minRank);
    // Ranks 4 to 10 read "4–10", rank 2 alone just "2".
    if (line.maxRank != line.minRank)
        range += "–" + std::to_string(line.maxRank);
    m_rankRange->SetText(range);
    m_winningPrize->SetText(wording::ShortCoins(contest.CalculatePrize(line)));
}

void PaytableView::SetData(const Contest& contest)
{
    // The old rows go first, so repeated calls don't pile up lines.
    for (const auto& line : Object()->Children())
        line->Destroy();
    if (const ContestPaytableColumn* column = contest.FindActivePaytable())
        for (const ContestPaytableLine& line : column->lines)
            m_line->Make(Object())->Get<PaytableLineRowView>()->SetData(line, contest);
}

}
