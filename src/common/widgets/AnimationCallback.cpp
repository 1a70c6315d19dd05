#include "common/widgets/AnimationCallback.h"

#include "engine/scene/Members.h"

namespace common {

REGISTER_COMPONENT(AnimationCallback, OnAnimationDone)

void AnimationCallback::OnAnimationDone()
{
    // The callback may set the next one.
    if (const auto done = callback)
        done();
}

}
