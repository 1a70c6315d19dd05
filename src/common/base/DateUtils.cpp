/*
 * Turns Unix seconds and time spans into display texts, and starts the countdowns that show them.
 * The formatters keep no state. Each timer passes one of them to ShowCountdown, directly or
 * through another timer, so changing a formatter also changes the labels that count down with it.
 */
#include "common/base/DateUtils.h"

#include "common/base/Log.h"
#include "common/base/StringExtensions.h"
#include "engine/core/Clock.h"
#include "engine/data/Format.h"
#include "engine/data/Numbers.h"

using engine::data::RoundHalfEven;
using engine::data::ToText;

namespace common {

namespace {

// The timers' bounds below are sums of this, so that they read as a number of days.
constexpr TimeSpan day(TimeSpan::ticksPerDay);

// Totals are rounded in float precision, which matters for values near a half.
float Rounded(double total, int decimals = 0)
{
    return float(RoundHalfEven(float(total), decimals));
}

std::string Counted(float count, std::string_view one, std::string_view many)
{
    // Compares the count after rounding: 1.04 days were rounded to 1 before and so take the
    // singular.
    return Format("{0} {1}", count, count == 1 ? one : many);
}

}

int64_t DateUtils::GetCurrentUnixTimestamp()
{
    // The division is done in double so that the fraction survives until the rounding: 1,700 ms
    // give 2, where whole numbers would give 1.
    return int64_t(RoundHalfEven(double(Clock::UnixMilliseconds()) / 1000));
}

int64_t DateUtils::TotalSecondsFromNow(int64_t unixSeconds)
{
    // Negative once the moment has passed; nothing is clamped here.
    return unixSeconds - GetCurrentUnixTimestamp();
}

int64_t DateUtils::GetUserTimeStampViaDaysFromReg(int days)
{
    // The 64-bit factor widens the product. In 32 bits it would overflow from 24,856 days on.
    const int64_t stamp = UnixTimestamp() - days * int64_t(86'400);
    Log(Format("User Time Stamp = {0}", stamp));
    return stamp;
}

std::string DateUtils::TimespanToDateNoTime(TimeSpan span)
{
    // From one day on the hours are dropped, so 47 hours read "1 Day". The plural form ends with a
    // space.
    return span.Days() < 1    ? TimeText(span.Hours(), span)
           : span.Days() == 1 ? "1 Day"
                              : Format("{0} Days ", span.Days());
}

std::string DateUtils::TimeSpanToDateShort(TimeSpan span)
{
    // Hours are not part of the text, so this suits spans below one hour.
    return Format("{0:00}:{1:00}", span.Minutes(), span.Seconds());
}

std::string DateUtils::TimespanTo48HoursDate(TimeSpan span)
{
    // The limit is counted in days: 2 here for 48 hours, 3 below for 72.
    return HoursUpTo(2, span);
}

std::string DateUtils::TimespanTo72HoursDate(TimeSpan span)
{
    return HoursUpTo(3, span);
}

std::string DateUtils::ConvertSecondsToDateOrDays(int64_t seconds)
{
    const auto span = TimeSpan::FromSeconds(double(seconds));
    if (span.Days() == 0)
        return AllHoursText(span);
    // 129,599 seconds are 1 day and 11:59:59 and read "1 Day"; one second more takes the plural
    // with a rounded count.
    return span.Days() == 1 && span.Hours() < 12 ? "1 Day" : Format("{0} Days", RoundedDays(span));
}

std::string DateUtils::TimespanToTimerString(TimeSpan remaining, int hoursThreshold, int daysThreshold,
                                             std::string_view hoursPrefix, std::string_view daySuffix,
                                             std::string_view daysSuffix, bool formatThreshold)
{
    const double hours = remaining.TotalHours();
    // This test comes first, so it wins where the thresholds overlap. With thresholds of 24 hours
    // and 3 days, 5 hours end here, 30 hours become 2 days, and 72 hours give the empty text.
    if (hours < hoursThreshold || !formatThreshold)
        return std::string(hoursPrefix) + (StringExtensions::IsEmptyOrWhiteSpace(hoursPrefix) ? "" : " ") +
               AllHoursText(remaining);
    if (hours >= daysThreshold * 24.0)
        return {};
    // A partial day counts as a whole one.
    const int days = remaining.Days() + 1;
    // One blank suffix is enough to leave the bare number.
    if (StringExtensions::IsEmptyOrWhiteSpace(daySuffix) || StringExtensions::IsEmptyOrWhiteSpace(daysSuffix))
        return ToText(days);
    // Below 24 hours `days` is 1, hence the singular.
    return Format("{0} {1}", days, hours < 24 ? daySuffix : daysSuffix);
}

std::string DateUtils::BoosterShortDuration(int64_t minutes)
{
    if (minutes < 60)
        return Format("{0}m", minutes);
    // Hours are not split into days: 1,500 minutes read 25h, and 90 read 1h30m.
    return minutes % 60 ? Format("{0}h{1}m", minutes / 60, minutes % 60) : Format("{0}h", minutes / 60);
}

std::string DateUtils::FormatDurationLong(int64_t seconds)
{
    const auto span = TimeSpan::FromSeconds(double(seconds));
    // The unit is chosen before rounding, so 3,580 seconds read 60 min and not 1 hr.
    if (span.Days() >= 1)
        return Counted(Rounded(span.TotalDays(), 1), "day", "days");
    return span.Hours() < 1 ? Format("{0} min", Rounded(span.TotalMinutes()))
                            : Counted(Rounded(span.TotalHours(), 1), "hr", "hrs");
}

Routine DateUtils::RunTimer(Component& owner, TimeSpan ts, Label timer, std::string prefix, Action timerDone,
                            bool dontShowTimeIfHaveDays)
{
    return ShowCountdown(owner, ts, timer, prefix,
                         dontShowTimeIfHaveDays ? &TimespanToDateNoTime : &TimespanToDate,
                         std::move(timerDone));
}

Routine DateUtils::RunTimer(Component& owner, TimeSpan ts, Label timer, Action timerDone)
{
    return ShowCountdown(owner, ts, timer, {}, &TimespanTo48HoursDate, std::move(timerDone));
}

Routine DateUtils::RunTimerShort(Component& owner, TimeSpan ts, Label timer, std::string prefix,
                                 Action timerDone)
{
    return ShowCountdown(owner, ts, timer, prefix, &TimeSpanToDateShort, std::move(timerDone));
}

Routine DateUtils::RunTimer48Format(Component& owner, TimeSpan ts, Label timer, std::string prefix,
                                    Action timerDone)
{
    // The bound matches the 2 days that TimespanTo48HoursDate uses; change them together.
    return ShowCountdown(owner, ts, timer, prefix, &TimespanTo48HoursDate, std::move(timerDone),
                         {.ticksBelow = day + day});
}

Routine DateUtils::RunTimer72Format(Component& owner, TimeSpan ts, Label timer, std::string prefix,
                                    Action timerDone)
{
    return ShowCountdown(owner, ts, timer, prefix, &TimespanTo72HoursDate, std::move(timerDone),
                         {.tick = 0.1, .ticksBelow = day + day + day});
}

Routine DateUtils::RunTimer72FormatTill(Component& owner, DateTime end, Label timer, std::string prefix,
                                        Action timerDone)
{
    // Takes the time left once, at the call. `end` has to be local time, or the countdown is off
    // by the time zone.
    return RunTimer72Format(owner, end - DateTime::LocalNow(), timer, std::move(prefix),
                            std::move(timerDone));
}

}
