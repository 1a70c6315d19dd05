/*
 * Converts between dates and Unix times, prints the current UTC time, and delays calls.
 * JavaTimestamp counts milliseconds, but the two conversions use seconds.
 */
#include "dormant/foundation/DateTools.h"

#include "engine/core/Clock.h"
#include "engine/data/Format.h"

using engine::data::ToText;

namespace foundation {

int64_t DateTools::JavaTimestamp()
{
    return Clock::UnixMilliseconds();
}

int64_t DateTools::DateToUnixTimestamp(DateTime date)
{
    return date.UnixSeconds();
}

DateTime DateTools::UnixTimestampToDate(int64_t unixSeconds)
{
    return DateTime::FromUnixSeconds(unixSeconds).FromUtcToLocal();
}

std::string DateTools::ShowNowLongDate()
{
    return ToText(DateTime::UtcNow(), "yyyy-MM-dd HH:mm:ss.fff");
}

std::string DateTools::ShowNowTime()
{
    return ToText(DateTime::UtcNow(), "HH:mm:ss.fff");
}

// The span and the action are taken by value, so the coroutine still has them after the wait.
Routine DateTools::DelayAction(Component&, TimeSpan span, std::function<void()> action)
{
    const double seconds = span.TotalSeconds();
    // A zero or negative span waits for the next frame, so the action doesn't run within the call
    // itself.
    const auto wait = seconds > 0 ? RealSeconds(seconds) : NextFrame();
    co_await wait;
    // Calling an empty std::function would throw.
    if (action)
        action();
}

}
