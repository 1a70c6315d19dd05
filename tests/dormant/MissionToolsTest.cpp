/*
 * Checks two lookups: the daily mission type that a match contributes to, and the position of a
 * challenge with a given order.
 */
#include "dormant/cardGames/missions/MissionTools.h"

#include <gtest/gtest.h>

namespace cardGames {

TEST(MissionToolsTest, ReadsForWhichDailyMissionAMatchCounts)
{
    // A later entry overrides an earlier one: types 1 and 2 together give PWF. In the last row the
    // Standard of the first entry doesn't survive the entries after it.
    const std::pair<const char*, std::optional<MissionTypes>> cases[] = {
        {"[]", std::nullopt},
        {R"([{"mTe": 1, "iCe": 1}])", MissionTypes::Standard},
        {R"([{"mTe": 1, "iCe": 1}, {"mTe": 2, "iCe": 1}])", MissionTypes::PWF},
        {R"([{"mTe": 1, "iCe": 1}, {"mTe": 1, "iCe": 0}, {"mTe": 5, "iCe": 1}])", std::nullopt},
    };
    for (const auto& [contributions, type] : cases)
        EXPECT_EQ(MissionTools::ParseDailyMissionContribution(Json::Parse(contributions)), type)
            << contributions;
}

TEST(MissionToolsTest, FindsTheLastChallengeOfAnOrder)
{
    std::vector<ChallengeEndGameData> challenges(3);
    // The orders become 2, 1, 2, so a search for 2 must give index 2 and not 0.
    for (size_t i = 0; i < challenges.size(); ++i)
        challenges[i].challengeOrder = i == 1 ? 1 : 2;
    EXPECT_EQ(MissionTools::FindChallengeByOrder(challenges, 2), 2);
    EXPECT_EQ(MissionTools::FindChallengeByOrder(challenges, 3), -1);
}

}
