/*
 * Makes a bubble from a template, attaches it to one side of the avatar and lets a task remove it
 * after a fixed time.
 */
#include "dormant/cardGames/avatars/AvatarChatView.h"

#include "cardGames/services/CardGamesSoundsController.h"
#include "engine/text/Utf16.h"

namespace cardGames {

REGISTER_COMPONENT(AvatarChatView, m_messageDirection)

void AvatarChatView::ShowChat(const std::string& message, int overrideOrder)
{
    HideChat();
    // Counted in UTF-16 units: 19 still fit the small bubble, 20 take the big one.
    const bool isLong = engine::text::Utf16Length(message) > numCharactersLongMessage;
    m_bubble = Template::Make(isLong ? "dormant/ChatBubbleBig" : "dormant/ChatBubbleSmall", Object());

    static const Vector2 sides[] = {
        {0.5F, 1}, {0.5F, 0}, {0, 0.5F}, {1, 0.5F}}; // in the order of the directions
    const Vector2 side = sides[int(m_messageDirection)];
    m_bubble->SetAnchors(side, side);
    // The pivot mirrors the anchor, so the bubble lies outside: side {1, 0.5} gives pivot {0,
    // 0.5}.
    m_bubble->SetPivot(Vector2(1, 1) - side);
    m_bubble->SetAnchoredPosition({});
    m_bubble->Get<ChatBubbleView>()->SetData(message, m_messageDirection, overrideOrder);
    if (const auto sounds = CardGamesSoundsController::Instance())
        sounds->chatBubble();
    // The task gets this bubble rather than reading m_bubble later, when that may be the bubble of
    // a newer message.
    RemoveAfterItsTime(m_bubble);
}

Task<> AvatarChatView::RemoveAfterItsTime(Ref<SceneObject> bubble)
{
    co_await Seconds(showMessageTime);
    engine::Destroy(bubble);
}

void AvatarChatView::HideChat()
{
    engine::Destroy(m_bubble);
}

}
