/*
 * Shows the seconds left until the next round, lowers them in a coroutine and then hides the
 * popup.
 */
#include "dormant/common/popups/BetweenRoundsPopup.h"

#include "engine/scene/Members.h"
#include "engine/ui/LabelBase.h"
#include "foundation/Wording.h"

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
    // Starting from 3, the texts show 3, 2 and 1 for a second each. With 0 or less the loop is
    // skipped and the popup goes straight to hiding.
    for (; m_timeLeft >= 1; --m_timeLeft) {
        m_messageText->SetText("The next round begins in " + wording::Count(m_timeLeft, "second") + ".");
        co_await Seconds(1);
    }
    co_await HideWhenInFront();
}

}
