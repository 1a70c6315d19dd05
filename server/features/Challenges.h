#pragma once

#include "server/match/SeatedPlayer.h"

// What the challenges of missions ask for, and how far a match or a purchase brings them. A challenge is kept
// in the form in which the client reads it: {"tId": 2, "thd": [3], "uCPs": 1, "bet": 1000, "bOr": "N", ...}.
namespace server {

// The numbers are the client's.
enum class Task {
    PlayGames = 1,
    WinGames = 2,
    WinGamesInARow = 3,
    EarnCoins = 4,
    WinGamesWithPoints = 5,
    WinGamesWithinRounds = 7,
    SumOfBuyIns = 19,
    WinGamesWithMultiplier = 23,
    WinGamesWithMultiplierInARow = 24,
    WinStars = 25,
    FirstPurchases = 26, // one purchase; the next numbers ask for two to six
    LastPurchases = 31,
    WinRounds = 32,
    WinRoundsWithGin = 33,
    LevelUp = 34,
};

// The player's share in a match, as far as challenges ask for it.
struct MatchReport {
    const TableOffer& table;
    bool hasWon = false;
    bool hasQuit = false; // or has run out of time
    int points = 0;
    int rounds = 0;
    int roundsWon = 0;
    int roundsWonWithGin = 0;
    int stars = 0; // those that the victory has lit
    int64_t coinsWon = 0;
    bool hasLevelledUp = false;
};

bool CountsAt(const Json& challenge, const TableOffer& table);
// These return the challenge's progress, which may exceed its threshold. A match that the player has quit
// still counts its buy-in, which is paid for good, and the rounds that have been won.
int64_t ProgressAfterMatch(const Json& challenge, const MatchReport& match);
bool AsksForPurchases(const Json& challenge);
int64_t ProgressAfterPurchase(const Json& challenge);

}
