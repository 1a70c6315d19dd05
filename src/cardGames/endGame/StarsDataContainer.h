#pragma once

#include "cardGames/models/Table.h"

namespace cardGames {

// The state of a match's stars at one moment.
struct StarsDataContainer {
    StarsDataContainer(const SingleMatch& match, const Table* table, int32_t playersPoints,
                       int32_t opponentsPoints, bool is2ndPlace);

    void DisableMatch() { isMultiplierMatch = false; }
    // Returns the multiplier of the coins.
    float Multiplier(bool endedByQuit) const;

    bool isMultiplierMatch = false;
    std::vector<int32_t> thresholds;
    std::vector<float> multipliers;
    int32_t pointsGap = 0;
    int32_t playersPoints = 0;
    int32_t opponentsPoints = 0;
    bool maximumCoinsReached = false;
    float quitMultiplier = 1;
    int64_t totalLoss = 0; // with the coins of the buy-in, which were paid before the match
    int64_t buyIn = 0;
    bool is2ndPlace = false;
};

}
