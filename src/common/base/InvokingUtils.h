#pragma once

#include "engine/core/Jobs.h"
#include "engine/core/Routine.h"

#include <functional>

namespace common {

// Calls something once, later. It runs as a routine of the component, and never if that is hidden or
// destroyed first; without one it lives as long as the scene. No delay calls at once.
class InvokingUtils {
public:
    using Action = std::function<void()>;

    static Routine InvokeInSeconds(double seconds, Action action, bool realTime = false,
                                   Component* owner = nullptr);
    static Routine InvokeNextFrame(Action action, Component* owner = nullptr);
    // Whole frames, or seconds.
    static Routine InvokeActionWithDelay(bool inFrames, double amount, Action action, Component* owner,
                                         bool realTime = false);
    // For a deadline in real time: one that has already passed runs the action in the next frame.
    static Routine InvokeWhenDue(double secondsLeft, Action action, Component* owner);
};

// The game's thread, for the others; and calls that outlive scenes.
class MainThreadDispatcher {
public:
    using Action = std::function<void()>;

    // From any thread. Actions run in order, early in the next frame.
    static void Enqueue(Action action) { engine::Post(std::move(action)); }
    // In real time. Stop the routine to take the call back. What dies with its view belongs into
    // WhileAlive, or to InvokingUtils.
    static Routine DelayedCall(double seconds, Action call);
};

}
