#pragma once

namespace cardGames {

// The speech bubble beside an avatar.
class ChatBubbleView final : public Component {
    COMPONENT(ChatBubbleView)

public:
    enum class MessageDirection { North, South, West, East }; // the side of the avatar on which it sits
    static constexpr int parentOrder = -1000;

    // With parentOrder the bubble is drawn in its parent's order.
    void SetData(const std::string& message, MessageDirection messageDirection, int overrideOrder);

    Ref<ui::LabelBase> message;
    Ref<ui::Image> bubble;
};

ENUM_NAMES(ChatBubbleView::MessageDirection, North, South, West, East)

}
