/*
 * Fills in the notice's two texts and gives it a position.
 */
#include "dormant/rummy/popups/RummyTempPopup.h"

namespace rummy {

REGISTER_COMPONENT(RummyTempPopup, m_boldText, m_normalText, m_isEndMatch)

void RummyTempPopup::EndRound(const std::string& message, bool isEndGame)
{
    // The argument changes the caption only. The position depends on m_isEndMatch instead.
    m_boldText->SetText(isEndGame ? "game ended" : "round ended");
    m_normalText->SetText(message);
}

Vector3 RummyTempPopup::GetPosition() const
{
    return m_isEndMatch ? Vector3{0, -113.9F, 0} : PopupBase::GetPosition();
}

}
