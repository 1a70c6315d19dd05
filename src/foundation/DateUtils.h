#pragma once

#include "engine/data/DateTime.h"
#include "engine/scene/Countdown.h"
#include "engine/scene/Routine.h"

#include <cstdint>
#include <functional>
#include <string>

namespace engine::ui {
class LabelBase;
}

namespace foundation {

// Converts the servers' timestamps, which are Unix seconds, and runs countdowns.
class DateUtils {
public:
    using Label = Ref<ui::LabelBase>;
    using Action = std::function<void()>;

    static int64_t UnixTimestamp();
    // Returns the seconds from now, which are negative for a time in the past.
    static int64_t TotalSeconds(int64_t unixSeconds);
    static int64_t TotalSeconds(DateTime local);

    // These show the remaining time in a label, behind the prefix (wording::TimeLeft). A countdown ends with
    // its owner.
    //
    // Counts down to a moment in Unix seconds, and calls `done` when it has come: at once if it has passed.
    // The countdown follows the date when that is corrected.
    static Routine CountDownTo(Component& owner, int64_t unixSeconds, Label label, std::string prefix = {},
                               Action done = {});
    // Counts a span of real time down.
    static Routine RunTimer(Component& owner, TimeSpan left, const Label& label,
                            const std::string& prefix = {}, Action done = {});
};

}
