/*
 * Derives the accounts of sixty numbered villagers inside one access to the world and checks that
 * their statistics do not contradict each other. The numbers of each account go into a set, whose
 * size at the end shows that no two are alike.
 */
#include "server/match/VillagerAccount.h"

#include "server/World.h"
#include "server/bots/Personality.h"
#include "server/match/MatchTest.h"

#include <set>

namespace server {

TEST(VillagerAccountTest, HasNumbersThatAgree)
{
    LocalServer server({.clock = Clock::Manual(), .ownThread = false});
    std::set<std::vector<int>> profiles;
    constexpr int villagers = 60;
    server.Access([&](World& world) {
        for (int number = 0; number < villagers; ++number) {
            const std::string name = Villager::Number(number).avatar["n"].Text();
            SCOPED_TRACE(name);
            const Player account = VillagerAccount(world.wallet, name);
            const auto& [won, streak, bestStreak, rounds, roundsWon, gins, knocks] = account.statistics;
            EXPECT_LE(streak + bestStreak, won);
            EXPECT_GE(roundsWon, won);
            // Each lost game takes at least one lost round: with 10 games and 6 won, at least 4
            // rounds must be lost.
            EXPECT_GE(rounds - roundsWon, account.ginGames - won);
            EXPECT_LE(gins + knocks, roundsWon);
            EXPECT_LT(account.xp, world.wallet.ExperienceOfLevel(account.level));
            profiles.insert({account.level, account.xp, won, rounds, roundsWon, gins, knocks});
        }
    });
    EXPECT_EQ(profiles.size(), size_t(villagers));
}

}
