#pragma once

#include "foundation/DateUtilsBase.h"

namespace features::framework {

// Formats the remaining times and durations that the features show.
class DateUtils : public foundation::DateUtilsBase {
public:
    static int64_t GetUserTimeStampViaDaysFromReg(int daysFromReg);

    static std::string TimespanTo48HoursDate(TimeSpan span);               // 48:00:00, above that 2 Days
    static std::string TimespanToDays(TimeSpan span, int days);            // rounds to the nearest day
    static std::string TimespanToHoursDate(TimeSpan span, int daysCutoff); // rounds up to whole days
    static std::string TimespanToDetailedLetters(TimeSpan span);           // 5d 07h, 2m 15d, 1y 01m
    static std::string ToElapsedTime(TimeSpan span); // one letter: 59M, 23H, 5D, 1M for a month, 2Y
    static std::string ConvertSecondsToDateOrDays(int64_t seconds);

    // These run a countdown in a label, in real time. They end with their owner.
    static Routine RunTimer(Component& owner, TimeSpan ts, const Label& timer, const std::string& prefix,
                            Action timerDone = {});
    static Routine RunTimer48Format(Component& owner, TimeSpan ts, const Label& timer,
                                    const std::string& prefix, Action timerDone = {});
    // Shows whole days while more than `days` remain.
    static Routine RunTimerDaysFormat(Component& owner, TimeSpan ts, int days, const Label& timer,
                                      const std::string& prefix, Action onTimerEnded = {});
};

// Formats a duration, or the time until a Unix timestamp, in its largest units.
class TollgroveTimeSpanFormattingExtensions {
public:
    static std::string FormatWithoutDays(TimeSpan span); // the time of day: 02:03:04
    static std::string FormatWithoutDays(int64_t unixSeconds)
    {
        return FormatWithoutDays(Until(unixSeconds));
    }
    static std::string FormatFull(TimeSpan span); // 3 Days
    static std::string FormatFull(int64_t unixSeconds) { return FormatFull(Until(unixSeconds)); }
    static std::string FormatAbbreviated(TimeSpan span); // 3d 04h
    static std::string FormatAbbreviated(int64_t unixSeconds)
    {
        return FormatAbbreviated(Until(unixSeconds));
    }

private:
    static TimeSpan Until(int64_t unixSeconds);
};

}
