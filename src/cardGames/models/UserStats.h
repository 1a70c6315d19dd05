#pragma once

#include <cstdint>
#include <vector>

namespace cardGames {

// The player's statistics, as the profile shows them. Each game adds its own counts.
struct UserStats {
    virtual ~UserStats() = default;
    int32_t SessionMatchedPlayed() const { return sessionWins + sessionLoses; }

    int32_t saveTimeStamp = 0; // Unix seconds
    int32_t roundPlayed = 0;
    int32_t arenaPlayed = 0;
    int64_t coinsWon = 0;
    int64_t biggestCoinsWin = 0;
    int32_t sessionWins = 0;
    int32_t sessionLoses = 0;
    int32_t sessionWinsInRow = 0;
    int32_t sessionLosesInRow = 0;
    std::vector<int32_t> fiveGamesState;
};

// Matches with friends that the two pairs of seats won and lost.
struct PWFFriendsStats {
    int32_t eaWins = 0;
    int32_t eaLose = 0;
    int32_t nsWins = 0;
    int32_t nsLose = 0;
};

}
