/*
 * Reckons the seconds between now and a moment, and runs countdowns that write the time left into
 * a label. CountDownTo reads the clock anew in each round, while RunTimer hands a fixed span to
 * the engine's countdown.
 */
#include "foundation/DateUtils.h"

#include "engine/core/Clock.h"
#include "engine/scene/NextFullSecond.h"
#include "engine/ui/LabelBase.h"
#include "foundation/Wording.h"

namespace foundation {

int64_t DateUtils::UnixTimestamp()
{
    return Clock::UnixSeconds();
}

int64_t DateUtils::TotalSeconds(int64_t unixSeconds)
{
    return unixSeconds - UnixTimestamp();
}

int64_t DateUtils::TotalSeconds(DateTime local)
{
    // Whole seconds, cut toward zero: 1.9 s ahead gives 1, and 0.5 s ago gives 0.
    return (local - DateTime::LocalNow()).Ticks() / TimeSpan::ticksPerSecond;
}

// Label, prefix and action are taken by value, because the routine still needs them after its
// waits.
Routine DateUtils::CountDownTo(Component&, int64_t unixSeconds, Label label, std::string prefix, Action done)
{
    for (int64_t left; (left = TotalSeconds(unixSeconds)) > 0;) {
        if (label)
            label->SetText(prefix + wording::TimeLeft(left));
        co_await engine::NextFullSecond();
    }
    if (done)
        done();
}

Routine DateUtils::RunTimer(Component& owner, TimeSpan left, const Label& label, const std::string& prefix,
                            Action done)
{
    // Captures copies, since the references may be gone when the countdown calls this.
    auto show = [label, prefix](TimeSpan remaining) {
        if (label)
            label->SetText(prefix + wording::TimeLeft(remaining));
    };
    return engine::Countdown(owner, left, std::move(show), std::move(done),
                             {.ticksBelow = TimeSpan::FromDays(2)});
}

}
