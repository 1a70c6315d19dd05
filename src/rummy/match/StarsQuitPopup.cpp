/*
 * Shows the coins the player would lose by quitting and stores both answers' callbacks.
 */
#include "rummy/match/StarsQuitPopup.h"

namespace rummy {

REGISTER_COMPONENT(StarsQuitPopup, m_lossText)

void StarsQuitPopup::Init(int64_t totalLoss, Callback<> stay, Callback<> quit)
{
    ShowCoins(m_lossText, totalLoss);
    m_onStayClicked = std::move(stay);
    m_onQuitClicked = std::move(quit);
}

}
