/*
 * Tells whether a table suits a challenge, and how far a match or a purchase brings it. Progress
 * starts from the count stored in the challenge and is returned, not written back.
 * ProgressAfterMatch doesn't ask CountsAt, so the table has to be checked separately.
 */
#include "server/features/Challenges.h"

#include <algorithm>

namespace server {

namespace {

double HighestMultiplier(const TableOffer& table)
{
    // Relies on the last star having the highest multiplier.
    return table.HasStars() ? table.stars.back().multiplier : 0;
}

bool AllowsBuyIn(const Json& challenge, int64_t buyIn)
{
    const int64_t bet = challenge["bet"].Long();
    const std::string comparison = challenge["bOr"].Text();
    // "M" sets a maximum, "N" a minimum, and anything else asks for the exact bet. With "N" and
    // 1000, a buy-in of 5000 counts and 500 doesn't.
    return comparison == "M" ? buyIn <= bet : comparison == "N" ? buyIn >= bet : buyIn == bet;
}

}

bool CountsAt(const Json& challenge, const TableOffer& table)
{
    if (!AllowsBuyIn(challenge, table.buyIn))
        return false;
    switch (Task(challenge["tId"].Int())) {
    case Task::WinGamesWithMultiplier:
    case Task::WinGamesWithMultiplierInARow:
        return HighestMultiplier(table) >= challenge["thd"][1].Double();
    case Task::WinStars:
        return table.HasStars();
    case Task::WinRoundsWithGin:
        return !table.isRummy51;
    default:
        return true;
    }
}

int64_t ProgressAfterMatch(const Json& challenge, const MatchReport& match)
{
    const int64_t before = challenge["uCPs"].Long();
    const int limit = challenge["thd"][1].Int();
    const auto reachesMultiplier = [&] {
        // Stars count from 1 and the list from 0, so two stars read entry 1. Without the first
        // check, no stars would read before the list.
        return match.stars > 0 && match.table.stars[size_t(match.stars - 1)].multiplier >= limit;
    };
    switch (Task(challenge["tId"].Int())) {
    case Task::PlayGames:
        return before + !match.hasQuit;
    case Task::WinGames:
        return before + match.hasWon;
    case Task::WinGamesInARow:
        // A row starts again from 0 after any match that isn't won, unlike the plain counts, which
        // never fall.
        return match.hasWon ? before + 1 : 0;
    case Task::EarnCoins:
        return before + match.coinsWon;
    case Task::WinGamesWithPoints:
        return before + (match.hasWon && match.points >= limit);
    case Task::WinGamesWithinRounds:
        return before + (match.hasWon && match.rounds <= limit);
    case Task::WinGamesWithMultiplier:
        return before + reachesMultiplier();
    case Task::WinGamesWithMultiplierInARow:
        return reachesMultiplier() ? before + 1 : 0;
    case Task::WinStars:
        return before + match.stars;
    case Task::LevelUp:
        return before + match.hasLevelledUp;
    case Task::SumOfBuyIns:
        return before + match.table.buyIn;
    case Task::WinRounds:
        return before + match.roundsWon;
    case Task::WinRoundsWithGin:
        return before + match.roundsWonWithGin;
    default:
        return before;
    }
}

bool AsksForPurchases(const Json& challenge)
{
    const int task = challenge["tId"].Int();
    return task >= int(Task::FirstPurchases) && task <= int(Task::LastPurchases);
}

int64_t ProgressAfterPurchase(const Json& challenge)
{
    // The condition adds 1 or 0, so other tasks keep their progress.
    return challenge["uCPs"].Long() + AsksForPurchases(challenge);
}

}
