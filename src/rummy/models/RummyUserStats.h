#pragma once

#include "cardGames/models/UserStats.h"

#include "engine/data/Json.h"

namespace rummy {

// A player's statistics, as the profile shows them.
struct RummyUserStats final : UserStats {
    // From the server's reply for a profile.
    static std::shared_ptr<RummyUserStats> ParseUserStats(const Json& stats);

    std::int32_t currentWinStreak = 0;
    std::int32_t lifetimeHighestWinStreak = 0;
    std::int32_t gamesWon = 0;
    std::int32_t gamesPlayed = 0;
    std::int32_t roundsPlayed = 0;
    std::int32_t roundsWon = 0;
    std::int32_t percentageOfGins = 0;
    std::int32_t percentageOfKnocks = 0;
    std::string country = "ZZ";
    bool hasLevel = false; // whether the next three come from the server
    std::int32_t level = 1;
    std::int64_t xp = 1;
    std::int64_t xpThreshold = 2;
};

}
