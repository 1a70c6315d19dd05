#pragma once

#include <cstdint>
#include <string>

namespace cardGames {

// Identifies one round of a match.
struct RoundData {
    int32_t gameTransId = 0;
    int32_t roundNum = 0;
    std::string gameId;
};

// The parts of a round's records that all card games share.
struct PlayerRoundData {
    int32_t userId = 0;
};

struct RoundResults {
    int32_t roundNumber = 0;
};

}
