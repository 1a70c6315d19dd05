/*
 * Shows a message at a given depth and starts a timer that closes it without the player.
 */
#include "common/views/popups/AutoMessagePopup.h"

#include "engine/scene/Members.h"
#include "engine/ui/LabelBase.h"

namespace common::views::popups {

REGISTER_COMPONENT(AutoMessagePopup)

void AutoMessagePopup::Describe(engine::Members<AutoMessagePopup>& members)
{
    members.Field("m_message_text", &AutoMessagePopup::m_message_text);
}

void AutoMessagePopup::SetAllData(const std::string& message, double time_to_close, int depth)
{
    DrawAt(depth);
    m_message_text->SetText(message);
    CloseAfter(time_to_close);
}

engine::Routine AutoMessagePopup::CloseAfter(double seconds)
{
    co_await engine::Seconds(seconds);
    // Hiding is requested only after the delay, so the given time is a minimum.
    co_await HideWhenInFront();
}

}
