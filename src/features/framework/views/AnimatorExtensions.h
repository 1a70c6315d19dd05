#pragma once

#include "engine/motion/Animator.h"

namespace features::framework {

class AnimatorExtensions {
public:
    // Plays a state from its start and waits until one pass of it has ended. The wait also ends when another
    // state takes over, and when the animator is hidden or destroyed, so no flow gets stuck on a view. A
    // missing state is logged.
    //
    //     co_await AnimatorExtensions::PlaySingleState(m_animator, "ready_to_collect");
    static Task<> PlaySingleState(Ref<motion::Animator> animator, std::string animationState,
                                  int stateLayer = 0)
    {
        return PlayStates(std::move(animator), std::move(animationState), 1, stateLayer);
    }
    // Also waits for the states that follow by themselves, up to this number of states in all.
    static Task<> PlayStates(Ref<motion::Animator> animator, std::string animationState,
                             int numberOfStatesToWait, int stateLayer = 0);
};

}
