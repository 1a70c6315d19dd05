#pragma once

#include "features/framework/views/AnimatorExtensions.h"

namespace features::bingo {

// Plays one pass of a state and waits for its end. On a screen that is being closed it ends at once: the
// sequence that it belongs to may go on for a moment.
inline Task<> PlayState(Ref<motion::Animator> animator, std::string state, int layer = 0)
{
    if (animator && animator->IsRunning())
        co_await AnimatorExtensions::PlaySingleState(animator, state, layer);
}

}
