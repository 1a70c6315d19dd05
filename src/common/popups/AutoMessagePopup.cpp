#include "common/popups/AutoMessagePopup.h"

#include "engine/scene/Members.h"
#include "engine/ui/LabelBase.h"

namespace common {

REGISTER_COMPONENT(AutoMessagePopup, m_message_text)

void AutoMessagePopup::SetAllData(const std::string& message, double time_to_close, int depth)
{
    DrawAt(depth);
    m_message_text->SetText(message);
    CloseAfter(time_to_close);
}

Routine AutoMessagePopup::CloseAfter(double seconds)
{
    co_await Seconds(seconds);
    co_await HideWhenInFront();
}

}
