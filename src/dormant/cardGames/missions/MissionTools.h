#pragma once

#include "cardGames/missions/Mission.h"

#include "engine/data/Json.h"

#include <optional>

namespace cardGames {

// Questions about missions that no screen asks.
struct MissionTools {
    // Returns the position of the last challenge with that order, or -1.
    static int FindChallengeByOrder(const std::vector<ChallengeEndGameData>& challenges, int order);
    // Returns the prize of the challenge that the last match has advanced, or 0.
    static int64_t GetEndGameMissionCoinsReward(const Challenge* advanced);
    // Reads for which kind of daily mission the present match counts. Returns nullopt if it counts for none.
    static std::optional<MissionTypes> ParseDailyMissionContribution(const Json& contributions);
};

}
