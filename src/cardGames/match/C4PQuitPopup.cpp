/*
 * Shows what leaving the table costs and stores the two answers, which the base class runs on a
 * click.
 */
#include "cardGames/match/C4PQuitPopup.h"

namespace cardGames {

REGISTER_COMPONENT(C4PQuitPopup, m_totalCoinsLost, m_buyInCoinsLost, m_penaltyCoinsLost)

void C4PQuitPopup::Init(int64_t buyIn, int64_t penalty, Callback<> stay, Callback<> quit)
{
    ShowCoins(m_buyInCoinsLost, buyIn);
    ShowCoins(m_penaltyCoinsLost, penalty);
    // A buy-in of 500 with a penalty of 100 shows 600.
    ShowCoins(m_totalCoinsLost, buyIn + penalty);
    m_onStayClicked = std::move(stay);
    m_onQuitClicked = std::move(quit);
}

}
