/*
 * Writes time spans as short texts, with one unit or with two, and turns days since registration
 * into a Unix time. Months and years are fixed numbers of days, so the results are approximate.
 * Divisions cut off the rest and never round up.
 */
#include "dormant/features/framework/util/LongTimes.h"

namespace features::framework {

namespace {

constexpr int daysOfMonth = 30;
constexpr int daysOfYear = 365;

// Leaves out a second unit of 0.
std::string TwoUnits(int first, char firstLetter, int second, char secondLetter)
{
    return second == 0 ? Format("{0}{1}", first, firstLetter)
                       : Format("{0}{1} {2:00}{3}", first, firstLetter, second, secondLetter);
}

}

std::string LongTimes::ToElapsedTime(TimeSpan span)
{
    const int days = int(span.TotalDays());
    // The first condition that fits decides: 90 minutes give 1H, 45 days 1M and 800 days 2Y.
    return span.TotalHours() < 1 ? Format("{0}M", int(span.TotalMinutes()))
           : days < 1            ? Format("{0}H", int(span.TotalHours()))
           : days < daysOfMonth  ? Format("{0}D", days)
           : days < daysOfYear   ? Format("{0}M", days / daysOfMonth)
                                 : Format("{0}Y", days / daysOfYear);
}

std::string LongTimes::TimespanToDetailedLetters(TimeSpan span)
{
    const int days = span.Days();
    if (days < 1)
        return Format("{0:00}:{1:00}:{2:00}", span.Hours(), span.Minutes(), span.Seconds());
    if (days < daysOfMonth)
        return TwoUnits(days, 'd', span.Hours(), 'h');
    // 45 days give "1m 15d", and 60 days just "2m".
    if (days < daysOfYear)
        return TwoUnits(days / daysOfMonth, 'm', days % daysOfMonth, 'd');
    // The days left after whole years are turned into months: 400 days leave 35, which gives "1y
    // 01m".
    return TwoUnits(days / daysOfYear, 'y', days % daysOfYear / daysOfMonth, 'm');
}

int64_t LongTimes::GetUserTimeStampViaDaysFromReg(int daysFromReg)
{
    // Widened before multiplying, because 24,856 days in seconds already exceed a 32-bit int.
    return Clock::UnixSeconds() - int64_t(daysFromReg) * 86'400;
}

}
