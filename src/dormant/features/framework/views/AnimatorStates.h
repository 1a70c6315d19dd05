#pragma once

#include "engine/motion/Animator.h"

namespace features::framework {

class AnimatorStates {
public:
    // Returns false, with a log message, if the animator can't play the state.
    static bool TryPlayAnimation(const Ref<motion::Animator>& animator, const std::string& animationState,
                                 int stateLayer = 0);
    // Returns the seconds until the present pass of the current state ends.
    static double GetCurrentStateRemainingAnimationTime(const Ref<motion::Animator>& animator, int layer = 0);
};

}
