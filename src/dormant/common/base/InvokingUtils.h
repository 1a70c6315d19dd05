#pragma once

#include "engine/scene/Routine.h"

#include <functional>

namespace common {

// Runs an action once, after a delay. It is a routine of the given component, so it is dropped if that is
// hidden or destroyed first; without a component it lives as long as the scene. With no delay it runs at
// once.
class InvokingUtils {
public:
    using Action = std::function<void()>;

    static Routine InvokeInSeconds(double seconds, Action action, bool realTime = false,
                                   Component* owner = nullptr);
    static Routine InvokeNextFrame(Action action, Component* owner = nullptr);
    // `amount` is a number of frames or of seconds.
    static Routine InvokeActionWithDelay(bool inFrames, double amount, Action action, Component* owner,
                                         bool realTime = false);
};

}
