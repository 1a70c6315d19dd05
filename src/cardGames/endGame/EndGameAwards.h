#pragma once

#include "cardGames/endGame/StarsDataContainer.h"

namespace cardGames {

// How a match ended for this player.
enum class EndAs { Win, Lose, Quit, OpponentQuit, TieWin, TieLose };

inline bool IsWon(EndAs end)
{
    return end == EndAs::Win || end == EndAs::OpponentQuit;
}
inline bool IsQuit(EndAs end)
{
    return end == EndAs::Quit || end == EndAs::OpponentQuit;
}
inline bool IsTie(EndAs end)
{
    return end == EndAs::TieWin || end == EndAs::TieLose;
}

// What the points were worth at a coins-for-points table.
struct SideBetContainer {
    SideBetContainer() = default; // at any other table
    // The payout is negative for the loser.
    SideBetContainer(const Match& match, const Table& table, int64_t payout, int64_t coinBalance);

    void OverridePoints(int diff) { pointsDiff = diff; }

    int pointsDiff = 0;
    int64_t factor = 0; // coins for each point
    int64_t payout = 0; // never negative
    bool hasActiveSideBet = false;
    bool maximumCoinsReached = false;
    int64_t cap = 0;
};

// What a match has paid, as the summaries show it.
struct EndGameAwards {
    EndGameAwards(cardGames::EndAs endAs, int64_t xpPayout, const SideBetContainer& sideBet,
                  const StarsDataContainer& starsData, int64_t totalCoinsPayout);

    cardGames::EndAs endAs;
    int64_t xpPayout;
    int64_t coinsPayout; // with the winner's own buy-in, and without the side bet
    SideBetContainer sideBet;
    std::optional<StarsDataContainer> starsData; // only at a stars table
    int64_t starsTotalLoss = 0;
    float multiplier = 1;
};

}
