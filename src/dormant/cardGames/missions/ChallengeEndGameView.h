#pragma once

#include "engine/scene/Component.h"

#include <functional>

namespace cardGames {

// The view that shows the progress of a challenge at the end of a match.
class ChallengeEndGameView : public Component {
    COMPONENT(ChallengeEndGameView)

public:
    virtual void Show(bool panelIn, std::function<void()> panelAnimDone, float delay) = 0;
    virtual void HidePanel(std::function<void()> panelOutDone, float delay) = 0;
};

}
