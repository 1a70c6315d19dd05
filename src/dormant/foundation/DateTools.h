#pragma once

#include "engine/data/DateTime.h"
#include "engine/scene/Routine.h"

#include <cstdint>
#include <functional>
#include <string>

namespace foundation {

// More conversions of times, and delayed calls.
struct DateTools {
    static int64_t JavaTimestamp(); // milliseconds
    static int64_t DateToUnixTimestamp(DateTime date);
    static DateTime UnixTimestampToDate(int64_t unixSeconds); // local
    static std::string ShowNowLongDate();                     // UTC
    static std::string ShowNowTime();

    // Runs the action once, after a span of real time; in the next frame if that has passed already. The
    // action is dropped if the owner is hidden or destroyed first.
    static Routine DelayAction(Component& owner, TimeSpan span, std::function<void()> action);
};

}
