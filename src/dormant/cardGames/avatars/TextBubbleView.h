#pragma once

#include "foundation/Callback.h"

namespace cardGames {

// A speech bubble that takes a size for each message. Its clip reports when it has opened and closed.
class TextBubbleView final : public Component {
    COMPONENT(TextBubbleView)

public:
    void SetMessageData(const std::string& messageText, Vector2 messageSize);
    void SetMessageText(const std::string& messageText);
    void ResetBubbleSize();

    // There is one listener of each kind.
    void AddChatBubbleOpenListener(Callback<> listener) { m_onChatBubbleOpened = std::move(listener); }
    void AddChatBubbleCloseListener(Callback<> listener) { m_onChatBubbleClosed = std::move(listener); }
    void RemoveChatBubbleOpenListener() { m_onChatBubbleOpened = {}; }
    void RemoveChatBubbleCloseListener() { m_onChatBubbleClosed = {}; }
    void InvokeChatBubbleOpened() { m_onChatBubbleOpened(); }
    void InvokeChatBubbleClosed();

private:
    Ref<ui::LabelBase> m_speechBubbleText;
    Ref<SceneObject> m_bubbleTransform;
    Callback<> m_onChatBubbleOpened;
    Callback<> m_onChatBubbleClosed;
    std::optional<Vector2> m_lastBubbleSize;
};

}
