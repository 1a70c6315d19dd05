/*
 * Shows a message at a given depth and starts the timer that closes it.
 */
#include "common/popups/AutoMessagePopup.h"

#include "engine/scene/Members.h"
#include "engine/ui/LabelBase.h"

namespace common {

REGISTER_COMPONENT(AutoMessagePopup, m_messageText)

void AutoMessagePopup::SetAllData(const std::string& message, double timeToClose, int depth)
{
    DrawAt(depth);
    m_messageText->SetText(message);
    CloseAfter(timeToClose);
}

// The delay counts from SetAllData; the routine then lasts until HideWhenInFront has finished.
Routine AutoMessagePopup::CloseAfter(double seconds)
{
    co_await Seconds(seconds);
    co_await HideWhenInFront();
}

}
