#pragma once

#include "engine/scene/Component.h"

#include <functional>

namespace cardGames {

// The view that shows the progress of a challenge at the end of a match.
class ChallengeEndGameView : public Component {
    COMPONENT(ChallengeEndGameView)

public:
    virtual void Show(bool panel_in, std::function<void()> panel_anim_done, float delay) = 0;
    virtual void HidePanel(std::function<void()> panelOutDone, float delay) = 0;
};

}
