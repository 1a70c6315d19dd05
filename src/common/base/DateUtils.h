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
};

}
