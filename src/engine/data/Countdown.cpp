#include "engine/data/Countdown.h"

#include "engine/core/Clock.h"
#include "engine/scene/Component.h"

namespace engine::data {

Routine Countdown(Component&, TimeSpan left, std::function<void(TimeSpan)> show, std::function<void()> done,
                  CountdownPace pace)
{
    if (left > pace.ticksBelow) {
        show(left);
        co_await RealSeconds((left - pace.ticksBelow).TotalSeconds());
        left = pace.ticksBelow;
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
