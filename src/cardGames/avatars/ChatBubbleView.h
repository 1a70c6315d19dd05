#pragma once

namespace cardGames {

// The speech bubble beside an avatar.
class ChatBubbleView final : public Component {
    COMPONENT(ChatBubbleView)

public:
    enum class MessageDirection { North, South, West, East }; // the side of the avatar on which it sits
    static constexpr int ParentOrder = -1000;

    // With ParentOrder the bubble is drawn in its parent's order.
    void SetData(const std::string& message, MessageDirection messageDirection, int overrideOrder);

    Ref<ui::LabelBase> Message;
    Ref<ui::Image> Bubble;
};

ENUM_NAMES(ChatBubbleView::MessageDirection, North, South, West, East)

}
