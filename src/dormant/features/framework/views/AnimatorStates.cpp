/*
 * Guards the start of animator states and works out how long the current one still runs.
 */
#include "dormant/features/framework/views/AnimatorStates.h"

#include "features/framework/util/TollgroveLogger.h"

namespace features::framework {

bool AnimatorStates::TryPlayAnimation(const Ref<motion::Animator>& animator,
                                      const std::string& animationState, int stateLayer)
{
    // The order matters: a null animator ends the check before it is used.
    const bool canPlay = animator && animator->IsRunning() && animator->HasState(animationState, stateLayer);
    if (canPlay)
        animator->Play(animationState, stateLayer);
    else
        TollgroveLogger::ErrorFormat("Can't play the state {0} on layer {1}", animationState, stateLayer);
    return canPlay;
}

double AnimatorStates::GetCurrentStateRemainingAnimationTime(const Ref<motion::Animator>& animator, int layer)
{
    // Whole numbers count finished passes, so only the fraction matters: at time 3.25 and length 2
    // there remain 2 * (1 - 0.25) = 1.5 seconds.
    const double time = animator->Time(layer);
    return animator->Length(layer) * (1 - (time - std::floor(time)));
}

}
