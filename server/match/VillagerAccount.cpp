/*
 * Makes up an account from a villager's level and a generator seeded with its number, so the same
 * villager gets the same draws each time.
 */
#include "server/match/VillagerAccount.h"

#include "server/accounts/Wallet.h"
#include "server/bots/Personality.h"

namespace server {

// The numbers agree with each other: every match that was won has a round that was won, and every lost one a
// lost round.
Player VillagerAccount(const Wallet& wallet, const std::string& name)
{
    const Villager villager = Villager::Named(name);
    // All draws come from one sequence, so a new or moved one changes those after it.
    engine::data::Random random{~uint64_t(villager.number)};
    const auto share = [&](int whole, int least, int most) { return whole * random.Next(least, most) / 100; };
    const int games = villager.level * random.Next(8, 14);
    const int gamesWon = share(games, 42, 58);
    const int furtherRounds = share(games, 100, 250);
    // Adds one won round per won game. With 100 games, 50 won, and 150 further rounds at 50
    // percent, 50 + 75 = 125 of 250 rounds are won.
    const int roundsWon = gamesWon + share(furtherRounds, 45, 56);
    const int gins = share(roundsWon, 10, 40);
    return {.level = villager.level,
            .xp = share(wallet.ExperienceOfLevel(villager.level), 5, 95),
            .ginGames = games,
            .statistics = {.gamesWon = gamesWon,
                           .winStreak = random.Next(3),
                           .bestWinStreak = 3 + villager.level / 12 + random.Next(2),
                           .roundsPlayed = games + furtherRounds,
                           .roundsWon = roundsWon,
                           .gins = gins,
                           .knocks = share(roundsWon - gins, 85, 100)}};
}

}
