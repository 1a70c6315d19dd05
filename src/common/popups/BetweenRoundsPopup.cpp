/*
 * Counts the seconds to the next round down in the popup's text, and then closes the popup.
 */
#include "common/popups/BetweenRoundsPopup.h"

#include "engine/scene/Members.h"
#include "engine/ui/LabelBase.h"

namespace common {

REGISTER_COMPONENT(BetweenRoundsPopup, m_messageText)

void BetweenRoundsPopup::Show(PopupManager* manager)
{
    PopupBase::Show(manager);
    // A popup that was kept in the background has continued counting.
    if (!m_countdown.IsRunning())
        m_countdown = CountDown();
}

Routine BetweenRoundsPopup::CountDown()
{
    // A value of 3 shows 3, 2 and 1 for a second each. A value below 1 shows no text and goes
    // straight to hiding.
    for (; m_timeLeft >= 1; --m_timeLeft) {
        m_messageText->SetText("Next round starts in " + std::to_string(m_timeLeft) + " sec.");
        co_await Seconds(1);
    }
    co_await HideWhenInFront();
}

}
