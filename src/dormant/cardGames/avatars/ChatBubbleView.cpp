/*
 * Fills a bubble with its text, turns the image towards the avatar's side and optionally gives it
 * a draw order.
 */
#include "dormant/cardGames/avatars/ChatBubbleView.h"

#include "engine/ui/Canvas.h"

namespace cardGames {

REGISTER_COMPONENT(ChatBubbleView, message, bubble)

void ChatBubbleView::SetData(const std::string& message, MessageDirection messageDirection, int overrideOrder)
{
    this->message->SetText(message);
    const Vector3 rotation = messageDirection == MessageDirection::North  ? Vector3{0, 180, 180}
                             : messageDirection == MessageDirection::East ? Vector3{0, 180, 0}
                                                                          : Vector3{};
    // Added to the present rotation, so SetData is meant for a fresh bubble: a second call would
    // turn it further.
    bubble->Object()->SetLocalRotation(bubble->Object()->LocalRotation() + rotation);
    if (overrideOrder == parentOrder)
        return;
    // Any order but parentOrder needs a canvas on this object.
    const auto canvas = Get<ui::Canvas>();
    canvas->SetOverrides(true);
    canvas->SetOrder(overrideOrder);
}

}
