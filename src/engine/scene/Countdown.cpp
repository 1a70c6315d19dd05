#include "engine/scene/Countdown.h"

#include "engine/core/Clock.h"
#include "engine/scene/Component.h"

#include <cmath>

namespace engine {

namespace {

constexpr double hour = 3600;
constexpr double rounding = 1e-3; // the largest error, in ticks

}

Routine Countdown(Component&, data::TimeSpan left, std::function<void(data::TimeSpan)> show,
                  std::function<void()> done, CountdownPace pace)
{
    while (left > pace.ticksBelow) {
        show(left);
        // A rounded number of days changes a second after some whole hour.
        const double wait =
            std::min((left - pace.ticksBelow).TotalSeconds(), std::fmod(left.TotalSeconds(), hour) + 1);
        const double due = Clock::RealNow() + wait;
        co_await RealSeconds(wait);
        // The wait ends late if the game was in the background. A delay below one second is frame latency,
        // and is ignored.
        left -= data::TimeSpan::FromSeconds(wait + std::trunc(Clock::RealNow() - due));
    }
    double due = Clock::RealNow();
    while (left >= data::TimeSpan()) {
        show(left);
        // Each wait ends up to a frame late. Counting from the moment at which it was due keeps that from
        // adding up until a number is skipped.
        co_await RealSeconds(due + pace.tick - Clock::RealNow());
        const double ticks = std::floor((Clock::RealNow() - due) / pace.tick + rounding);
        due += ticks * pace.tick;
        left -= data::TimeSpan::FromSeconds(ticks * pace.tick);
    }
    if (done)
        done();
}

}
