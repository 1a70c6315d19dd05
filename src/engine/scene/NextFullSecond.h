#pragma once

#include "engine/core/Clock.h"
#include "engine/scene/Routine.h"

namespace engine {

// Waits until the wall clock shows its next second. A countdown that waits for a whole second instead is a
// little later each time, and skips a number now and then.
inline Wait NextFullSecond()
{
    return RealSeconds(1 - double(Clock::UnixMilliseconds() % 1000) / 1000);
}

}
