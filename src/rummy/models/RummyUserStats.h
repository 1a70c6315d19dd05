#pragma once

#include "cardGames/models/UserStats.h"

#include "engine/data/Json.h"

namespace rummy {

// A player's statistics, as the profile shows them.
struct RummyUserStats final : UserStats {
    // From the server's reply for a profile.
    static std::shared_ptr<RummyUserStats> ParseUserStats(const Json& stats);

    std::int32_t CurrentWinStreak = 0;
    std::int32_t LifetimeHighestWinStreak = 0;
    std::int32_t GamesWon = 0;
    std::int32_t GamesPlayed = 0;
    std::int32_t RoundsPlayed = 0;
    std::int32_t RoundsWon = 0;
    std::int32_t PercentageOfGins = 0;
    std::int32_t PercentageOfKnocks = 0;
    std::string Country = "ZZ";
    bool HasLevel = false; // whether the next three come from the server
    std::int32_t Level = 1;
    std::int64_t XP = 1;
    std::int64_t XP_Threshold = 2;
};

}
