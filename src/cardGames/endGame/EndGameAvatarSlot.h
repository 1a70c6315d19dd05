#pragma once

#include "cardGames/endGame/ModularEndgameAvatars.h"

namespace cardGames {

class MAvatarView;

// One player in the results: portrait, name, points, and a bubble for the answer to a rematch.
class EndGameAvatarSlot final : public Component {
    COMPONENT(EndGameAvatarSlot)

public:
    void Show(const ModularEndgameAvatarData& player);

    bool IsBubbleShown() const { return m_bubble->IsActive(); }
    void Say(const std::string& text);
    Routine ThinkAfter(double delay); // unless the player has said something by then
    void StopThinking();

private:
    void OpenBubble();

    Ref<MAvatarView> m_avatar;
    Ref<ui::LabelBase> m_name;
    Ref<ui::LabelBase> m_points;
    Ref<SceneObject> m_bubble;
    Ref<ui::LabelBase> m_bubbleText;
    Ref<ui::Image> m_placeIcon;

    bool m_isThinking = false;
};

}
