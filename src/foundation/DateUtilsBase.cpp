/*
 * Reads the clock in seconds and milliseconds, converts between Unix seconds and dates, and runs
 * delayed actions and label countdowns. The functions keep no state between calls; what a routine
 * needs later travels in its own parameters or captures.
 */
#include "foundation/DateUtilsBase.h"

#include "engine/core/Clock.h"
#include "engine/data/Format.h"
#include "engine/ui/LabelBase.h"
#include "foundation/Wording.h"

using engine::data::ToText;

namespace foundation {

int64_t DateUtilsBase::UnixTimestamp()
{
    return Clock::UnixSeconds();
}

int64_t DateUtilsBase::JavaTimestamp()
{
    return Clock::UnixMilliseconds();
}

int64_t DateUtilsBase::DateToUnixTimestamp(DateTime date)
{
    return date.UnixSeconds();
}

DateTime DateUtilsBase::UnixTimestampToDate(int64_t unixSeconds)
{
    // The result is local time, so it fits TotalSeconds(DateTime), which compares with the local
    // clock.
    return DateTime::FromUnixSeconds(unixSeconds).FromUtcToLocal();
}

int64_t DateUtilsBase::TotalSeconds(int64_t unixSeconds)
{
    return unixSeconds - UnixTimestamp();
}

int64_t DateUtilsBase::TotalSeconds(DateTime local)
{
    // The fraction is cut toward zero, so a moment less than a second away on either side gives 0.
    return (local - DateTime::LocalNow()).Ticks() / TimeSpan::ticksPerSecond;
}

std::string DateUtilsBase::ShowNowLongDate()
{
    return ToText(DateTime::UtcNow(), "yyyy-MM-dd HH:mm:ss.fff");
}

std::string DateUtilsBase::ShowNowTime()
{
    return ToText(DateTime::UtcNow(), "HH:mm:ss.fff");
}

Routine DateUtilsBase::DelayAction(Component&, TimeSpan span, Action action)
{
    const double seconds = span.TotalSeconds();
    // A span of zero or less still waits for the next frame, so the action does not run inside the
    // caller's own call.
    const auto wait = seconds > 0 ? RealSeconds(seconds) : NextFrame();
    co_await wait;
    if (action)
        action();
}

Routine DateUtilsBase::RunTimer(Component& owner, TimeSpan left, const Label& label, const std::string& prefix,
                                Action done)
{
    // The label and prefix are copied, because this function returns long before the countdown
    // last uses them.
    auto show = [label, prefix](TimeSpan remaining) {
        if (label)
            label->SetText(prefix + wording::TimeLeft(remaining));
    };
    return engine::data::Countdown(owner, left, std::move(show), std::move(done),
                                   {.ticksBelow = TimeSpan::FromDays(2)});
}

}
