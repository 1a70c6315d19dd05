#include "engine/scene/Closing.h"

#include "engine/core/Clock.h"
#include "engine/scene/PerRun.h"
#include "engine/scene/World.h"

#include <optional>

namespace engine {

void Closing::Request()
{
    constexpr double insists = 5; // seconds
    static PerRun<std::optional<double>> heldAt;
    const bool isRepeated = *heldAt && Clock::RealNow() - **heldAt < insists;
    bool isHeld = false;
    if (!isRepeated)
        Requested.Raise(isHeld);
    *heldAt = Clock::RealNow();
    if (!isHeld)
        World::Current().Quit();
}

}
