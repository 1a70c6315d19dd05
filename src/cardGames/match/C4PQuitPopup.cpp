#include "cardGames/match/C4PQuitPopup.h"

namespace cardGames {

REGISTER_COMPONENT(C4PQuitPopup)

void C4PQuitPopup::Describe(Members<C4PQuitPopup>& members)
{
    members.Field("totalCoinsLost", &C4PQuitPopup::m_totalCoinsLost)
        .Field("buyInCoinsLost", &C4PQuitPopup::m_buyInCoinsLost)
        .Field("penaltyCoinsLost", &C4PQuitPopup::m_penaltyCoinsLost);
}

void C4PQuitPopup::Init(int64_t buyIn, int64_t penalty, Callback<> stay, Callback<> quit)
{
    ShowCoins(m_buyInCoinsLost, buyIn);
    ShowCoins(m_penaltyCoinsLost, penalty);
    ShowCoins(m_totalCoinsLost, buyIn + penalty);
    m_onStayClicked = std::move(stay);
    m_onQuitClicked = std::move(quit);
}

}
