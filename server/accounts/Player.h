#pragma once

#include "engine/data/Json.h"

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

namespace server {

using engine::data::Json;

constexpr int64_t secondsOfDay = 24 * 3600;
constexpr int64_t firstCoins = 25'000;
constexpr int64_t firstGems = 50;

// An account. Its balances and goods are changed through the Wallet.
struct Player {
    int id = 0;
    std::vector<std::string> identities{}; // what signs this player in: "dId:...", "eUy:..."
    std::string device{};                  // the one that signed in last; the sessions of others have ended
    bool isTester = false;
    bool isBanned = false;
    int64_t firstLogin = 0; // in seconds since 1970
    int64_t lastLogin = 0;
    int utcOffset = 0; // seconds by which the player's own clock is ahead of UTC
    Json avatar{};

    int64_t coins = firstCoins;
    int64_t gems = firstGems;
    Json goods = Json::Array(); // all other possessions, as entries of a goods list
    Json owed = Json::Array();  // what the next login offers (Wallet::Owe)
    Json stake{};               // the goods paid for a match that has not been settled yet
    int64_t transfers = 0;      // how often the Wallet has granted or charged something; is not saved
    std::optional<int64_t> atTableSince{}; // while a match of the player runs; is not saved
    int level = 1;
    int xp = 0; // within the level

    int lastMatch = 0; // its id. No match gets an earlier id again, even after a restart.
    int ginGames = 0;
    int contractGames = 0;
    struct Statistics {
        int gamesWon = 0;
        int winStreak = 0;
        int bestWinStreak = 0;
        int roundsPlayed = 0;
        int roundsWon = 0;
        int gins = 0;
        int knocks = 0;
    } statistics{};

    std::map<std::string, Json> records{}; // one for each service, by its name

    // Nothing signs in to a deleted account any more.
    bool IsDeleted() const { return identities.empty(); }

    // What is daily changes at midnight where the player is. Times are in seconds since 1970.
    int64_t DayAt(int64_t time) const { return (time + utcOffset) / secondsOfDay; }
    int64_t StartOfDay(int64_t number) const { return number * secondsOfDay - utcOffset; }
    int64_t MidnightAfter(int64_t time) const { return StartOfDay(DayAt(time) + 1); }
};

// What an account starts with, if not as a new player's. By default its player is past all tutorials and
// hints.
struct AccountSetup {
    int level = 1;
    int64_t coins = firstCoins;
    int64_t gems = firstGems;
    bool hasKeepsakes = false; // the decks and avatar items that the level and those below it bring
    int ginGames = 25;
    int contractGames = 25;
    bool isTester = false;
    bool hasSeenIntroductions = true; // of the features; those of the card game count as seen
};

}
