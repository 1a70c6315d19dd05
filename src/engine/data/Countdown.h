#pragma once

#include "engine/core/Routine.h"
#include "engine/data/DateTime.h"

#include <functional>

namespace engine::data {

struct CountdownPace {
    double tick = 1; // seconds of real time between two texts
    // Above this span it shows itself once and waits until only so much is left.
    TimeSpan ticksBelow{std::numeric_limits<int64_t>::max()};
    // Takes off the time that has really passed. Without, a tick counts as one however long it took.
    bool measures = true;
};

// Shows what is left of a span, until it is below zero and `done` is called: zero is shown too. It
// ends silently when its owner is hidden or destroyed.
Routine Countdown(Component& owner, TimeSpan left, std::function<void(TimeSpan)> show,
                  std::function<void()> done = {}, CountdownPace pace = {});

}
