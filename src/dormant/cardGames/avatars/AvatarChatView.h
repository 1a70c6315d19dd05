/*
 * Keeps one current bubble: ShowChat replaces it, and HideChat removes it early.
 */
#pragma once

#include "dormant/cardGames/avatars/ChatBubbleView.h"

#include <string>

namespace cardGames {

// Shows what an avatar says in a bubble beside it.
class AvatarChatView final : public Component {
    COMPONENT(AvatarChatView)

public:
    using MessageDirection = ChatBubbleView::MessageDirection;
    // In seconds.
    static constexpr double showMessageTime = 3;
    // The longest text, in UTF-16 units, that still gets the small bubble.
    static constexpr int numCharactersLongMessage = 19;

    void ShowChat(const std::string& message, int overrideOrder = ChatBubbleView::parentOrder);
    void HideChat();

private:
    Task<> RemoveAfterItsTime(Ref<SceneObject> bubble);

    // Decides both where the bubble is attached and how its image is turned.
    MessageDirection m_messageDirection = MessageDirection::East;
    Ref<SceneObject> m_bubble;
};

}
