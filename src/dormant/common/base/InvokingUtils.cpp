/*
 * Turns each kind of delay into a wait and hands it to one shared coroutine, which checks it,
 * waits and runs the action. The public methods differ only in the wait they build.
 */
#include "dormant/common/base/InvokingUtils.h"

#include "engine/scene/Scene.h"

using engine::Wait;

namespace common {

namespace {

// The body does not use the owner. It is a parameter so that the routine belongs to the component
// or the scene. The wait and the action are taken by value because they must survive the
// suspension.
template <class Owner>
Routine Invoke(Owner&, Wait wait, InvokingUtils::Action action)
{
    if (wait.amount < 0)
        throw ArgumentError(wait.kind == Wait::Kind::Frames
                                ? "tried to invoke action with negative frame delay"
                                : "tried to invoke action with negative time delay");
    // A zero delay skips the wait altogether, so the action does not slip to a later frame.
    if (wait.amount > 0)
        co_await wait;
    if (action)
        action();
}

Routine InvokeAfter(const Wait& wait, InvokingUtils::Action action, Component* owner)
{
    return owner ? Invoke(*owner, wait, std::move(action))
                 : Invoke(engine::ActiveScene(), wait, std::move(action));
}

}

Routine InvokingUtils::InvokeInSeconds(double seconds, Action action, bool realTime, Component* owner)
{
    return InvokeAfter(realTime ? RealSeconds(seconds) : Seconds(seconds), std::move(action), owner);
}

Routine InvokingUtils::InvokeNextFrame(Action action, Component* owner)
{
    return InvokeAfter(NextFrame(), std::move(action), owner);
}

Routine InvokingUtils::InvokeActionWithDelay(bool inFrames, double amount, Action action, Component* owner,
                                             bool realTime)
{
    // Fractions of a frame are cut off: 2.9 waits two frames and 0.5 none. The real-time flag has
    // no effect on frames.
    return inFrames ? InvokeAfter(Frames(int(amount)), std::move(action), owner)
                    : InvokeInSeconds(amount, std::move(action), realTime, owner);
}

}
