/*
 * Fills a speech bubble with its text, turns its image to suit the side of the avatar, and can
 * give it a drawing order of its own.
 */
#include "cardGames/avatars/ChatBubbleView.h"

#include "engine/ui/Canvas.h"

namespace cardGames {

REGISTER_COMPONENT(ChatBubbleView, Message, Bubble)

void ChatBubbleView::SetData(const std::string& message, MessageDirection messageDirection, int overrideOrder)
{
    Message->SetText(message);
    // South and West add no turn to the rotation that the image already has.
    const Vector3 rotation = messageDirection == MessageDirection::North  ? Vector3{0, 180, 180}
                             : messageDirection == MessageDirection::East ? Vector3{0, 180, 0}
                                                                          : Vector3{};
    Bubble->Object()->SetLocalRotation(Bubble->Object()->LocalRotation() + rotation);
    if (overrideOrder == ParentOrder)
        return;
    const auto canvas = Get<ui::Canvas>();
    canvas->SetOverrides(true);
    canvas->SetOrder(overrideOrder);
}

}
