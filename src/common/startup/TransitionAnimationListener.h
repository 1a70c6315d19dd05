#pragma once

#include "engine/scene/Component.h"

namespace common {

// Plays the picture between two scenes: another one after a game than after the lobby, and its end when
// the next scene stands.
class TransitionAnimationListener final : public Component {
    COMPONENT(TransitionAnimationListener)

protected:
    void OnFirstFrame() override;
};

}
