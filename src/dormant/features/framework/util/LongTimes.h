#pragma once

namespace features::framework {

// Writes times of months and years in short.
class LongTimes {
public:
    static std::string ToElapsedTime(TimeSpan span); // the largest unit alone: "59M", "7H", "12D", "2Y"
    // Two units: "5d 07h", "2m 15d", "1y 01m". Less than a day is "07:30:00".
    static std::string TimespanToDetailedLetters(TimeSpan span);
    // Returns when a player has registered, in Unix seconds.
    static int64_t GetUserTimeStampViaDaysFromReg(int daysFromReg);
};

}
