#pragma once

#include "engine/data/DateTime.h"
#include "engine/scene/Routine.h"

#include <functional>

namespace engine {

struct CountdownPace {
    double tick = 1; // real seconds between two updates
    // While more than this remains, the countdown reports once and then sleeps until only this much is left.
    data::TimeSpan ticksBelow{std::numeric_limits<int64_t>::max()};
};

// Passes the remaining time to `show`, down to and including zero, and calls `done` when it is negative. The
// countdown ends silently when its owner is hidden or destroyed.
Routine Countdown(Component& owner, data::TimeSpan left, std::function<void(data::TimeSpan)> show,
                  std::function<void()> done = {}, CountdownPace pace = {});

}
