/*
 * Fills the labels of the popup by formatting the pattern that each label holds.
 */
#include "cardGames/contests/ContestResultPopup.h"

#include "cardGames/contests/Contest.h"
#include "foundation/Wording.h"

namespace cardGames {

REGISTER_COMPONENT(ContestResultPopup, m_title, m_place, m_lastPrize)

void ContestResultPopup::Init(const std::shared_ptr<Contest>& contest)
{
    m_title->SetText(Format(m_title->Pattern(), wording::Coins(contest->PoolPrize())));
    m_place->SetText(Format(m_place->Pattern(), wording::Place(contest->rank), contest->totalPlayers));
    // The end of the last paying line is the lowest rank that wins: 5 if that line covers ranks 3
    // to 5. There must be an active paytable with a line.
    const int last = contest->FindActivePaytable()->LastLine()->maxRank;
    m_lastPrize->SetText(Format(m_lastPrize->Pattern(), wording::Place(last)));
}

}
