/*
 * Checks small calculations on matches: the point difference at which a cap in coins is reached,
 * the place of a match on its page, and the multiplier earned by the gap between two scores.
 */
#include "cardGames/endGame/StarsDataContainer.h"

using namespace cardGames;

TEST(Match, EndsCoinsForPointsAtItsCap)
{
    // Each row is cap, factor and result: 1000 / 30 is cut to 33. A factor of 0 must not divide,
    // and INT32_MIN / -1 would overflow; both give 0.
    const int32_t cases[][3] = {{1000, 30, 33}, {1000, 0, 0}, {INT32_MIN, -1, 0}, {0, 30, 0}};
    for (const auto& [cap, factor, points] : cases) {
        Match match;
        match.coins4PointsCap = cap;
        match.coins4PointsFactor = factor;
        EXPECT_EQ(match.Coins4PointsMaxPointsDifference(), points) << cap << " / " << factor;
    }
}

TEST(Page, PlacesMatches)
{
    Page page;
    const auto first = std::make_shared<Match>(), second = std::make_shared<Match>();
    // Position -1 appends and 0 inserts at the front.
    page.AddMatch(second, -1);
    page.AddMatch(first, 0);
    EXPECT_EQ(page.matches, (std::vector{first, second}));
}

TEST(StarsData, MultipliesByTheGap)
{
    SingleMatch match;
    EXPECT_EQ(match.MaxMultiplier(), 1);
    // A single threshold is not enough for a multiplier match, so the 9 is ignored.
    match.starsThresholds = {20};
    match.starsMultipliers = {9};
    EXPECT_EQ(match.MaxMultiplier(), 1);
    EXPECT_FALSE(StarsDataContainer(match, nullptr, 50, 0, true).isMultiplierMatch);

    match.starsThresholds = {20, 40, 60};
    match.starsMultipliers = {1, 2, 4};
    EXPECT_EQ(match.MaxMultiplier(), 4);
    // A multiplier applies from its threshold on: 19 gives 1, 20 gives 2 and 40 gives 4, which is
    // also the most.
    const std::pair<int32_t, float> cases[] = {{0, 1}, {19, 1}, {20, 2}, {39, 2}, {40, 4}, {60, 4}, {90, 4}};
    for (const auto& [gap, multiplier] : cases) {
        EXPECT_EQ(StarsDataContainer(match, nullptr, 100 + gap, 100, false).Multiplier(false), multiplier)
            << gap;
        EXPECT_EQ(StarsDataContainer(match, nullptr, 100, 100 + gap, true).Multiplier(false), multiplier)
            << gap;
    }
    EXPECT_EQ(StarsDataContainer(match, nullptr, 90, 0, false).Multiplier(true), 1) << "left early";
}
