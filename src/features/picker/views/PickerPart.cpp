/*
 * Plays a state and waits for it, or returns at once if the animator is not running.
 */
#include "features/picker/views/PickerPart.h"

#include "features/framework/views/AnimatorExtensions.h"

namespace features::picker {

REGISTER_COMPONENT(PickerLock)

Task<> PickerPart::Play(Ref<motion::Animator> animator, std::string state)
{
    if (animator->IsRunning())
        co_await AnimatorExtensions::PlaySingleState(animator, state);
}

}
