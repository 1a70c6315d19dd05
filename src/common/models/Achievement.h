/*
 * Pairs an achievement's definition with the player's progress: deltas move a counter, and the
 * achievement is complete once the counter has reached the total.
 */
#pragma once

#include <cstdint>
#include <string>

namespace common {

// An achievement of the platforms' game services.
class Achievement {
public:
    enum class AchievementType : int32_t { OneTime, Accumulative, InternalAccum };

    void IncCounter(int32_t delta) { counter += delta; }
    // Progress beyond the total still counts. With the default total of 0 this is true from the
    // start.
    bool IsCompleted() const { return counter >= total; }
    void PrintMe() const;

    int32_t groupId = 0;
    int32_t id = 0;
    std::string name;
    std::string description;
    int32_t coins = 0;
    AchievementType type = AchievementType::OneTime;
    int32_t total = 0;
    std::string fbId;
    std::string appleId;
    std::string googleId;
    int32_t counter = 0;
};

}
