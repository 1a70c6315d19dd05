#pragma once

#include "foundation/DateUtilsBase.h"

#include <string_view>

namespace common {

// Converts the servers' timestamps, which are Unix seconds, and formats every countdown that the game shows.
class DateUtils : public foundation::DateUtilsBase {
public:
    static int64_t GetCurrentUnixTimestamp(); // rounded to the nearest second
    static int64_t TotalSecondsFromNow(int64_t unixSeconds);
    static int64_t GetUserTimeStampViaDaysFromReg(int days);

    // These format the remaining time for the different screens.
    static std::string TimespanToDateNoTime(TimeSpan span);  // "2 Days ", or 05:00:00
    static std::string TimeSpanToDateShort(TimeSpan span);   // 05:00, minutes and seconds
    static std::string TimespanTo48HoursDate(TimeSpan span); // 48:00:00, above that 3 Days
    static std::string TimespanTo72HoursDate(TimeSpan span);
    static std::string ConvertSecondsToDateOrDays(int64_t seconds);
    // Returns "Ends in 05:00:00" below the hours threshold, an empty text from the days threshold on, and
    // "2 days" in between. Without `formatThreshold` it always returns the first form.
    static std::string TimespanToTimerString(TimeSpan remaining, int hoursThreshold, int daysThreshold,
                                             std::string_view hoursPrefix, std::string_view daySuffix,
                                             std::string_view daysSuffix, bool formatThreshold);

    // These format a duration.
    static std::string BoosterShortDuration(int64_t minutes); // 1h30m
    static std::string FormatDurationLong(int64_t seconds);   // 1.5 days

    // These run a countdown in a label, in real time. They end with their owner.
    static Routine RunTimer(Component& owner, TimeSpan ts, Label timer, std::string prefix,
                            Action timerDone = {}, bool dontShowTimeIfHaveDays = false);
    static Routine RunTimer(Component& owner, TimeSpan ts, Label timer,
                            Action timerDone = {}); // in the 48-hour form
    static Routine RunTimerShort(Component& owner, TimeSpan ts, Label timer, std::string prefix,
                                 Action timerDone = {});
    static Routine RunTimer48Format(Component& owner, TimeSpan ts, Label timer, std::string prefix,
                                    Action timerDone = {});
    static Routine RunTimer72Format(Component& owner, TimeSpan ts, Label timer, std::string prefix,
                                    Action timerDone = {});
    static Routine RunTimer72FormatTill(Component& owner, DateTime end, Label timer, std::string prefix,
                                        Action timerDone = {});
};

}
