/*
 * Turns time spans into short texts whose units depend on the length of the span, and runs
 * countdown labels with some of these texts. The three timer routines share ShowCountdown and
 * differ in the formatter they give it; two also pass a limit that matches the one in their
 * formatter. The second class turns a Unix timestamp into the time left and then formats it like
 * any other span.
 */
#include "features/framework/util/DateUtils.h"

#include "features/framework/util/TollgroveLogger.h"

#include <cmath>

namespace features::framework {

namespace {

// Months and years are fixed lengths and follow no calendar, so 360 days read as "12m" and only
// 365 become "1y".
constexpr int daysOfMonth = 30;
constexpr int daysOfYear = 365;

// Picks the text for the largest unit of which there is more than one.
std::string GetFormatString(TimeSpan span, const std::string& days, const std::string& hours,
                            const std::string& minutes, const std::string& oneMinute,
                            const std::string& underMinute)
{
    // The comparisons are strict, so exactly one hour isn't yet "more than one" and gives "60
    // Minutes". The check for one minute is reached only once the total is no more than that.
    return span.TotalDays() > 1      ? days
           : span.TotalHours() > 1   ? hours
           : span.TotalMinutes() > 1 ? minutes
           : span.Minutes() == 1     ? oneMinute
                                     : underMinute;
}

}

int64_t DateUtils::GetUserTimeStampViaDaysFromReg(int daysFromReg)
{
    // The factor is 64 bits wide because a product of two ints would overflow from 24,856 days on.
    const int64_t stamp = UnixTimestamp() - daysFromReg * int64_t(86'400);
    TollgroveLogger::DebugFormat("User Time Stamp = {0}", stamp);
    return stamp;
}

std::string DateUtils::TimespanTo48HoursDate(TimeSpan span)
{
    // Days() drops the started day: 71 hours still read "2 Days".
    return span.TotalDays() <= 2 ? AllHoursText(span) : Format("{0} Days", span.Days());
}

std::string DateUtils::TimespanToDays(TimeSpan span, int days)
{
    return HoursUpTo(days, span);
}

std::string DateUtils::TimespanToHoursDate(TimeSpan span, int daysCutoff)
{
    // Unlike TimespanTo48HoursDate this counts a started day as whole: with a cutoff of 2, 49
    // hours give "3 Days".
    return span.TotalDays() <= daysCutoff ? AllHoursText(span)
                                          : Format("{0} Days", std::ceil(float(span.TotalDays())));
}

std::string DateUtils::TimespanToDetailedLetters(TimeSpan span)
{
    const int days = span.Days();
    const auto pair = [](int large, std::string_view largeUnit, int small, std::string_view smallUnit) {
        // A small unit of zero is left out, so five full days are "5d" and not "5d 00h".
        return Format(small == 0 ? "{0}{1}" : "{0}{1} {2:D2}{3}", large, largeUnit, small, smallUnit);
    };
    if (days < 1)
        return AllHoursText(span);
    if (days < daysOfMonth)
        return pair(days, "d", span.Hours(), "h");
    if (days < daysOfYear)
        return pair(days / daysOfMonth, "m", days % daysOfMonth, "d");
    // For 400 days the remainder is 35, which makes "1y 01m"; the last 5 days are dropped.
    return pair(days / daysOfYear, "y", days % daysOfYear / daysOfMonth, "m");
}

std::string DateUtils::ToElapsedTime(TimeSpan span)
{
    const int days = span.Days();
    // "M" stands for minutes below an hour and for months from 30 days on: 45 minutes are "45M",
    // 65 days "2M".
    return span.TotalHours() < 1 ? Format("{0}M", int(span.TotalMinutes()))
           : days < 1            ? Format("{0}H", int(span.TotalHours()))
           : days < daysOfMonth  ? Format("{0}D", days)
           : days < daysOfYear   ? Format("{0}M", days / daysOfMonth)
                                 : Format("{0}Y", days / daysOfYear);
}

std::string DateUtils::ConvertSecondsToDateOrDays(int64_t seconds)
{
    const int days = TimeSpan::FromSeconds(double(seconds)).Days();
    return days < 1 ? ConvertSecondsToDate(seconds) : Format(days == 1 ? "{0} Day" : "{0} Days", days);
}

Routine DateUtils::RunTimer(Component& owner, TimeSpan ts, const Label& timer, const std::string& prefix,
                            Action timerDone)
{
    return ShowCountdown(owner, ts, timer, prefix, &TimespanToDate, std::move(timerDone));
}

Routine DateUtils::RunTimer48Format(Component& owner, TimeSpan ts, const Label& timer,
                                    const std::string& prefix, Action timerDone)
{
    // This limit has to equal the two days at which TimespanTo48HoursDate switches its text;
    // change both together.
    return ShowCountdown(owner, ts, timer, prefix, &TimespanTo48HoursDate, std::move(timerDone),
                         {.ticksBelow = TimeSpan::FromDays(2)});
}

Routine DateUtils::RunTimerDaysFormat(Component& owner, TimeSpan ts, int days, const Label& timer,
                                      const std::string& prefix, Action onTimerEnded)
{
    // Captures the days by value, since the countdown still calls this after the function has
    // returned.
    const auto toText = [days](TimeSpan left) { return TimespanToDays(left, days); };
    return ShowCountdown(owner, ts, timer, prefix, toText, std::move(onTimerEnded),
                         {.ticksBelow = TimeSpan::FromDays(days)});
}

TimeSpan TollgroveTimeSpanFormattingExtensions::Until(int64_t unixSeconds)
{
    // Negative once the timestamp has passed; nothing here clamps it.
    return DateTime::FromUnixSeconds(unixSeconds) - DateTime::UtcNow();
}

std::string TollgroveTimeSpanFormattingExtensions::FormatWithoutDays(TimeSpan span)
{
    return Format("{0:D2}:{1:D2}:{2:D2}", span.Hours(), span.Minutes(), span.Seconds());
}

std::string TollgroveTimeSpanFormattingExtensions::FormatFull(TimeSpan span)
{
    // The hours are the total and not the hours of the day, so exactly 24 hours read "24 Hours"
    // and not "0 Hours".
    return GetFormatString(span, Format("{0} Days", span.Days()), Format("{0} Hours", int(span.TotalHours())),
                           Format("{0} Minutes", int(span.TotalMinutes())), " 1 Minute", "< 1 Minute");
}

std::string TollgroveTimeSpanFormattingExtensions::FormatAbbreviated(TimeSpan span)
{
    const std::string minutes = Format("{0:D2}m", int(span.TotalMinutes()));
    return GetFormatString(span, Format("{0}d {1:D2}h", span.Days(), span.Hours()),
                           Format("{0:D2}h", int(span.TotalHours())), minutes, minutes, "< 1m");
}

}
