#pragma once

#include "engine/core/Jobs.h"
#include "engine/scene/Routine.h"

#include <functional>

namespace common {

// Lets other threads run code on the main thread, and makes delayed calls that outlive scenes.
class MainThreadDispatcher {
public:
    using Action = std::function<void()>;

    // Any thread may call this. Actions run in order, early in the next frame.
    static void Enqueue(Action action) { engine::Post(std::move(action)); }
    // The delay is in real time. Stop the routine to cancel the call. For a call that must end with its view,
    // use WhileAlive.
    static Routine DelayedCall(double seconds, Action call);
};

}
