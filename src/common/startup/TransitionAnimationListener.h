#pragma once

#include "engine/scene/Component.h"

namespace common {

// Plays the transition between two scenes, which differs for leaving a game and leaving the lobby, and ends
// it when the next scene is loaded.
class TransitionAnimationListener final : public Component {
    COMPONENT(TransitionAnimationListener)

protected:
    void OnFirstFrame() override;
};

}
