#pragma once

#include "engine/core/Routine.h"
#include "engine/data/Countdown.h"
#include "engine/data/DateTime.h"

#include <cstdint>
#include <functional>
#include <string>

namespace engine::ui {
class LabelBase;
}

namespace foundation {

// What the game's DateUtils and that of the features have in common. The servers' timestamps are Unix
// seconds.
class DateUtilsBase {
public:
    using Label = Ref<ui::LabelBase>;
    using Action = std::function<void()>;

    static int64_t UnixTimestamp();
    static int64_t JavaTimestamp(); // milliseconds
    static int64_t DateToUnixTimestamp(DateTime date);
    static DateTime UnixTimestampToDate(int64_t unixSeconds); // local
    // Returns the seconds from now, which are negative for a time in the past.
    static int64_t TotalSeconds(int64_t unixSeconds);
    static int64_t TotalSeconds(DateTime local);
    static std::string ShowNowLongDate(); // UTC
    static std::string ShowNowTime();

    // These format the remaining time.
    static std::string TimespanToDateMission(TimeSpan span); // 2D 05:00:00
    static std::string TimespanToDateShort(TimeSpan span) { return TimespanToDateMission(span); }
    static std::string TimespanToDate(TimeSpan span); // 2Days 05:00:00
    static std::string ConvertSecondsToDate(int64_t seconds);
    static std::string FormatDuration(int64_t seconds); // 2d

    // Runs the action once, after a span of real time; in the next frame if that has passed already. The
    // action is dropped if the owner is hidden or destroyed first.
    static Routine DelayAction(Component& owner, TimeSpan span, Action action);

protected:
    static std::string TimeText(int hours, TimeSpan span);
    static std::string AllHoursText(TimeSpan span); // 48:00:00
    static int RoundedDays(TimeSpan span);
    static std::string HoursUpTo(int days, TimeSpan span); // 48:00:00, above that 3 Days

    // Runs a countdown in a label, in real time. It ends with its owner.
    static Routine ShowCountdown(Component& owner, TimeSpan left, const Label& label,
                                 const std::string& prefix, std::function<std::string(TimeSpan)> toText,
                                 Action done, engine::data::CountdownPace pace = {});
};

}
