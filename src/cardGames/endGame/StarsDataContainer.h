#pragma once

#include "cardGames/models/Table.h"

namespace cardGames {

// The state of a match's stars at one moment.
struct StarsDataContainer {
    StarsDataContainer(const SingleMatch& match, const Table* table, int32_t playersPoints,
                       int32_t opponentsPoints, bool is2ndPlace);

    void DisableMatch() { IsMultiplierMatch = false; }
    // Returns the multiplier of the coins.
    float Multiplier(bool endedByQuit) const;

    bool IsMultiplierMatch = false;
    std::vector<int32_t> Thresholds;
    std::vector<float> Multipliers;
    int32_t PointsGap = 0;
    int32_t PlayersPoints = 0;
    int32_t OpponentsPoints = 0;
    bool MaximumCoinsReached = false;
    float QuitMultiplier = 1;
    int64_t TotalLoss = 0; // with the buy-in, which was paid before the match
    int64_t BuyIn = 0;
    bool Is2ndPlace = false;
};

}
