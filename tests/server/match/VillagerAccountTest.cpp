#include "server/match/VillagerAccount.h"

#include "server/World.h"
#include "server/bots/Personality.h"
#include "server/match/MatchTest.h"

#include <algorithm>
#include <set>

namespace server {

namespace {

class VillagerAccountTest : public MatchTest {
protected:
    // As the player reads it at the table.
    Json Profile()
    {
        std::string text = Parsed(m_player.Tell("CI", "-1"))[5].text;
        for (const auto& [escaped, plain] : {std::pair{'(', '{'}, {')', '}'}, {'~', ','}})
            std::ranges::replace(text, escaped, plain);
        return Json::Parse(text);
    }
};

}

TEST_F(VillagerAccountTest, RemembersEachMatchAlsoInARematch)
{
    m_server.Change(m_player.Id(), [](Player& account) { account.isTester = true; });
    Start(tables::oneRound);
    Json before = Profile();
    for (const bool hasWon : {true, false, false}) { // the villager
        m_player.Tell("X3", hasWon ? "0,60" : "1,60");
        const Json after = Profile();
        const auto gain = [&](const char* key) { return after[key].Int() - before[key].Int(); };
        EXPECT_EQ(gain("nGPTl"), 1);
        EXPECT_EQ(gain("nGWTl"), int(hasWon));
        EXPECT_EQ(gain("nRPd"), 1);
        EXPECT_EQ(gain("nRWn"), int(hasWon));
        EXPECT_EQ(after["cWSk"].Int(), hasWon ? before["cWSk"].Int() + 1 : 0);
        EXPECT_NE(after["xp"].Int(), before["xp"].Int());
        m_server.PrepareMatch({.firstMover = North});
        m_player.Tell("CE", "1,0");
        m_player.Await("C3");
        before = Profile();
        EXPECT_EQ(before.Write(), after.Write());
        EXPECT_EQ(m_player.Match().seats[West].level, after["lel"].Int());
    }
}

TEST_F(VillagerAccountTest, StartsWithNumbersThatAgree)
{
    std::set<std::string> profiles;
    constexpr int villagers = 60;
    m_server.Access([&](World& world) {
        for (int number = 0; number < villagers; ++number) {
            const std::string name = Villager::Number(number).avatar["n"].Text();
            SCOPED_TRACE(name);
            const Player account = VillagerAccount(world.wallet, Player(), name);
            const auto& [won, streak, bestStreak, rounds, roundsWon, gins, knocks] = account.statistics;
            EXPECT_LE(streak + bestStreak, won);
            EXPECT_GE(roundsWon, won);
            EXPECT_GE(rounds - roundsWon, account.ginGames - won);
            EXPECT_LE(gins + knocks, roundsWon);
            EXPECT_LT(account.xp, world.wallet.ExperienceOfLevel(account.level));
            profiles.insert(ProgressOf(account).Write());
        }
    });
    EXPECT_EQ(profiles.size(), size_t(villagers));
}

}
