/*
 * Checks the game counters of a user and the reading of a user's profile. GamesPlayed holds the
 * Gin count first and the Contract count second, and the user's questions about this app or other
 * games are answered from these two. The profile test goes from no reply at all to a complete one,
 * to fix the defaults.
 */
#include "engine/WorldTest.h"

#include "rummy/models/RummyUser.h"
#include "rummy/models/RummyUserStats.h"

using namespace rummy;
using engine::data::Json;

TEST(RummyUser, CountsGamesByType)
{
    RummyUser user;
    EXPECT_TRUE(user.IsNeverPlayedInAnyApp());
    // No Gin and five Contract games: new to this app, but not to all of them. The other count for
    // Gin is therefore 5.
    user.gamesPlayed = {0, 5};
    EXPECT_TRUE(user.IsNeverPlayedInThisApp());
    EXPECT_FALSE(user.IsNeverPlayedInAnyApp());
    EXPECT_EQ(user.GetTotalGamesPlayed(), 5);
    EXPECT_EQ(user.GetGamesPlayedInThisApp(GameType::Contract), 5);
    EXPECT_EQ(user.GetOtherGameGamesPlayed(GameType::Gin), 5);
    EXPECT_EQ(user.GetOtherGameGamesPlayed(GameType::Pellwick), 0);
}

using GamesPlayedTest = WorldTest;

TEST_F(GamesPlayedTest, GoUp)
{
    GamesPlayed games{1, 2};
    games.IncreaseGamePlayed(GameType::Gin);
    games.IncreaseGamePlayed(GameType::Contract);
    games.IncreaseGamePlayed(GameType::Pellwick);
    // The log prints Contract before Gin, the reverse of the field order. From 1 and 2, a Gin game
    // gives 2,2 and a Contract game then 3,2. Pellwick has no counter, so it logs the values
    // unchanged.
    EXPECT_EQ(m_console,
              (std::vector<std::string>{"Increase game played to 2,2", "Increase game played to 3,2",
                                        "Increase game played to 3,2"}));
}

TEST(RummyUserStats, ReadsAProfile)
{
    struct Case {
        const char* reply;
        int32_t streak;
        const char* country;
        int32_t level;
        int64_t xp, threshold;
    };
    // Experience is used only together with a level: without lel, the given 5000 and 6000 are
    // dropped for the defaults 1 and 2. The last case exceeds 32 bits and gives the threshold as a
    // string, and both must be read in full.
    const Case cases[] = {
        {R"(null)", 0, "ZZ", 1, 1, 2},
        {R"("")", 0, "ZZ", 1, 1, 2},
        {R"({"cWSk":3,"coy":"DE"})", 3, "DE", 1, 1, 2},
        {R"({"coy":"DE","xp":5000,"xTd":6000})", 0, "DE", 1, 1, 2},
        {R"({"coy":"DE","lel":12,"xp":5000000000,"xTd":"6000000000"})", 0, "DE", 12, 5000000000, 6000000000},
    };
    for (const auto& [reply, streak, country, level, xp, threshold] : cases) {
        const auto stats = RummyUserStats::ParseUserStats(Json::Parse(reply));
        EXPECT_EQ(stats->currentWinStreak, streak) << reply;
        EXPECT_EQ(stats->country, country) << reply;
        EXPECT_EQ(stats->level, level) << reply;
        EXPECT_EQ(stats->xp, xp) << reply;
        EXPECT_EQ(stats->xpThreshold, threshold) << reply;
    }
}
