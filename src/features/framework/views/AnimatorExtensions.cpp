#include "features/framework/views/AnimatorExtensions.h"

#include "features/framework/util/TollgroveLogger.h"

namespace features::framework {

Task<> AnimatorExtensions::PlayStates(Ref<motion::Animator> animator, std::string animationState,
                                      int numberOfStatesToWait, int stateLayer)
{
    if (!animator) {
        TollgroveLogger::Error("animator is null cannot start animation");
        co_return;
    }
    const std::string name = animator->Object()->Name();
    if (!animator->IsRunning()) {
        TollgroveLogger::ErrorFormat("{0} is inactive cannot start animation", name);
        co_return;
    }
    if (!animator->HasState(animationState, stateLayer)) {
        TollgroveLogger::ErrorFormat(
            "could not find a state matching the string {0} on layer {1} in animator {2}", animationState,
            stateLayer, name);
        co_return;
    }
    animator->Play(animationState, stateLayer);
    const auto isOver = [&] {
        return !animator || !animator->IsRunning() || animator->CurrentState(stateLayer) != animationState ||
               animator->Time(stateLayer) >= 1;
    };
    for (int state = 1;; ++state) {
        co_await engine::Until(isOver);
        if (state == numberOfStatesToWait || !animator || !animator->IsRunning())
            co_return;
        animationState = animator->CurrentState(stateLayer);
    }
}

}
