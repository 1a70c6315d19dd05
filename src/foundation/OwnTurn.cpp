/*
 * Builds the wait that spreads clients out: none if the input was used within the last 300
 * seconds, otherwise a random one of up to 60.
 */
#include "foundation/OwnTurn.h"

#include "engine/core/Clock.h"
#include "engine/data/Random.h"
#include "engine/ui/Input.h"

namespace foundation {

using engine::Clock;

namespace {

constexpr double rest = 300;
constexpr float spread = 60;

bool IsInUse()
{
    const auto input = engine::ui::Input::Instance();
    return !input || Clock::RealNow() - input->LastUse() < rest;
}

}

engine::Wait OwnTurn()
{
    if (IsInUse())
        return engine::Frames(0);
    const double turn = Clock::RealNow() + engine::data::Random::Shared().Between(0, spread);
    // Use is checked again during the wait, so a returning player ends it early.
    return engine::Until([turn] { return Clock::RealNow() >= turn || IsInUse(); });
}

}
