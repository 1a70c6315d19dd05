/*
 * Plays an animation state and finishes once it, and as many following states as asked for, are
 * over. An animator that is missing, inactive or without the state is logged as an error and ends
 * the task at once, so a waiting caller goes on.
 */
#include "features/framework/views/AnimatorExtensions.h"

#include "features/framework/util/TollgroveLogger.h"

namespace features::framework {

Task<> AnimatorExtensions::PlayStates(Ref<motion::Animator> animator, std::string animationState,
                                      int numberOfStatesToWait, int stateLayer)
{
    if (!animator) {
        TollgroveLogger::Error("There is no animator for the animation " + animationState);
        co_return;
    }
    const std::string name = animator->Object()->Name();
    if (!animator->IsRunning()) {
        TollgroveLogger::ErrorFormat("{0} is inactive and can't play an animation", name);
        co_return;
    }
    if (!animator->HasState(animationState, stateLayer)) {
        TollgroveLogger::ErrorFormat("{0} has no state {1} on the layer {2}", name, animationState,
                                     stateLayer);
        co_return;
    }
    animator->Play(animationState, stateLayer);
    // Holds references, so it sees the new name set in the loop below and an animator that is
    // destroyed during the wait.
    const auto isOver = [&] {
        return !animator || !animator->IsRunning() || animator->CurrentState(stateLayer) != animationState ||
               animator->Time(stateLayer) >= 1;
    };
    for (int state = 1;; ++state) {
        co_await engine::Until(isOver);
        // With a count of 2, the first pass goes on to adopt the state that is current by then,
        // and the second ends here. A count below 1 never matches, and the wait then lasts until
        // the animator stops.
        if (state == numberOfStatesToWait || !animator || !animator->IsRunning())
            co_return;
        animationState = animator->CurrentState(stateLayer);
    }
}

}
