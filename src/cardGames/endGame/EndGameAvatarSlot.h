#pragma once

#include "cardGames/endGame/ModularEndgameAvatars.h"

namespace cardGames {

class MAvatarView;

// One player in the results: portrait, name, points, and a bubble for the answer to a rematch.
class EndGameAvatarSlot final : public Component {
    COMPONENT(EndGameAvatarSlot)

public:
    void Show(const ModularEndgameAvatarData& player);

    bool IsBubbleShown() const { return m_playerChatBubble->IsActive(); }
    void Say(const std::string& text);
    Routine ThinkAfter(double delay); // unless the player has said something by then
    void StopThinking();

private:
    void OpenBubble();

    Ref<MAvatarView> m_clientAvatar;
    Ref<ui::LabelBase> m_playerName;
    Ref<ui::LabelBase> m_playerPoints;
    Ref<SceneObject> m_playerChatBubble;
    Ref<ui::LabelBase> m_playerChatText;
    Ref<ui::Image> m_placeIcon;

    bool m_isThinking = false;
};

}
