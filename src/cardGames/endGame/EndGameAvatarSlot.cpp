/*
 * Shows a player's result and runs the chat bubble. ThinkAfter, Say and StopThinking work together
 * through m_isThinking: the routine checks it after each wait, so clearing it is enough to end the
 * dots and keep them from overwriting an answer.
 */
#include "cardGames/endGame/EndGameAvatarSlot.h"

#include "cardGames/avatars/MAvatarView.h"
#include "cardGames/services/CardGamesSoundsController.h"
#include "common/base/TextBidiHelper.h"
#include "foundation/Wording.h"

namespace cardGames {

REGISTER_COMPONENT(EndGameAvatarSlot, m_clientAvatar, m_playerName, m_playerPoints, m_playerChatBubble,
                   m_playerChatText, m_placeIcon)

namespace {
constexpr double thinkingStep = 0.35;
}

void EndGameAvatarSlot::Show(const ModularEndgameAvatarData& player)
{
    Object()->SetActive(true);
    m_clientAvatar->SetAvatarModel(player.avatarModel);
    m_playerName->SetText(player.avatarModel ? player.avatarModel->nickName : "");
    TextBidiHelper::MakeRTL(m_playerName);
    m_playerPoints->SetText(wording::Count(int64_t(player.score), "point"));
    if (player.placeIcon) {
        m_placeIcon->SetSprite(player.placeIcon);
        m_placeIcon->SetNativeSize();
        m_placeIcon->Object()->SetActive(true);
    }
}

void EndGameAvatarSlot::Say(const std::string& text)
{
    m_isThinking = false;
    m_playerChatText->SetText(text);
    OpenBubble();
}

void EndGameAvatarSlot::OpenBubble()
{
    CardGamesSoundsController::Instance()->chatOpenClose(true);
    m_playerChatBubble->SetActive(true);
    motion::Scale(m_playerChatBubble, 1, 0.3).From(0.6F).Ease(motion::Ease::OutBack);
}

Routine EndGameAvatarSlot::ThinkAfter(double delay)
{
    // An open bubble leaves the flag false, so neither the opening nor the loop below runs.
    m_isThinking = !IsBubbleShown();
    co_await Seconds(delay);
    if (m_isThinking)
        OpenBubble();
    for (size_t step = 0; m_isThinking; ++step) {
        // The dots go from none to three and start again at the fourth step.
        m_playerChatText->SetText("Let me think" + std::string(step % 4, '.'));
        co_await Seconds(thinkingStep);
    }
}

void EndGameAvatarSlot::StopThinking()
{
    // A bubble that holds an answer stays open, because Say has already cleared the flag.
    if (std::exchange(m_isThinking, false))
        m_playerChatBubble->SetActive(false);
}

}
