#include "engine/data/Countdown.h"

#include "engine/core/Clock.h"
#include "engine/scene/Component.h"

#include <cmath>

namespace engine::data {

Routine Countdown(Component&, TimeSpan left, std::function<void(TimeSpan)> show, std::function<void()> done,
                  CountdownPace pace)
{
    if (left > pace.ticksBelow) {
        show(left);
        const double wait = (left - pace.ticksBelow).TotalSeconds();
        const double due = Clock::RealNow() + wait;
        co_await RealSeconds(wait);
        // The wait ends late if the game was in the background. A delay below one second is frame latency,
        // and is ignored.
        left = pace.ticksBelow - TimeSpan::FromSeconds(std::trunc(Clock::RealNow() - due));
    }
    while (left >= TimeSpan()) {
        show(left);
        const double shown = Clock::RealNow();
        co_await RealSeconds(pace.tick);
        left -= TimeSpan::FromSeconds(pace.measures ? Clock::RealNow() - shown : pace.tick);
    }
    if (done)
        done();
}

}
