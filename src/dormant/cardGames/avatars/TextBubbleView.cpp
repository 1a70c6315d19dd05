/*
 * Shows a message in a bubble of a given size and restores the earlier size when the bubble
 * closes.
 */
#include "dormant/cardGames/avatars/TextBubbleView.h"

namespace cardGames {

REGISTER_COMPONENT(TextBubbleView, m_speechBubbleText, m_bubbleTransform, InvokeChatBubbleOpened,
                   InvokeChatBubbleClosed)

void TextBubbleView::SetMessageData(const std::string& messageText, Vector2 messageSize)
{
    // Must be read before the new size is set, or ResetBubbleSize would have nothing to return to.
    m_lastBubbleSize = m_bubbleTransform->Size();
    m_bubbleTransform->SetSize(messageSize);
    SetMessageText(messageText);
}

void TextBubbleView::SetMessageText(const std::string& messageText)
{
    m_speechBubbleText->SetText(messageText);
}

void TextBubbleView::ResetBubbleSize()
{
    if (m_lastBubbleSize)
        m_bubbleTransform->SetSize(*m_lastBubbleSize);
}

void TextBubbleView::InvokeChatBubbleClosed()
{
    // Done before the listener runs, so a size that the listener sets for a next message is not
    // overwritten.
    ResetBubbleSize();
    m_onChatBubbleClosed();
}

}
