/*
 * Puts a message into a speech bubble of a given size and restores the former size when the bubble
 * closes.
 */
#include "cardGames/avatars/TextBubbleView.h"

namespace cardGames {

REGISTER_COMPONENT(TextBubbleView)

void TextBubbleView::Describe(Members<TextBubbleView>& members)
{
    // This key has a capital S, unlike the member, and whatever refers to it must use that
    // spelling.
    members.Field("m_SpeechBubbleText", &TextBubbleView::m_speechBubbleText)
        .Field("m_bubbleTransform", &TextBubbleView::m_bubbleTransform)
        .Operation("InvokeChatBubbleOpened", &TextBubbleView::InvokeChatBubbleOpened)
        .Operation("InvokeChatBubbleClosed", &TextBubbleView::InvokeChatBubbleClosed);
}

void TextBubbleView::SetMessageData(const std::string& messageText, Vector2 messageSize)
{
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
    // Before the first SetMessageData there is no size to restore.
    if (m_lastBubbleSize)
        m_bubbleTransform->SetSize(*m_lastBubbleSize);
}

void TextBubbleView::InvokeChatBubbleClosed()
{
    // The size is restored first, so the callback finds the bubble as it was.
    ResetBubbleSize();
    m_onChatBubbleClosed();
}

}
