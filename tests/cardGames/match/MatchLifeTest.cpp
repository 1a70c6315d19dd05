/*
 * Checks that a match counts as over only when the last hold given to its listeners is gone, and
 * that per-match values outlive the end of a match but start afresh with the next.
 */
#include "cardGames/match/MatchLife.h"

using namespace cardGames;

TEST(MatchLife, TheMatchEndsWhenEveryListenerHasAnswered)
{
    int done = 0;
    MatchLife::EndMatch({}, [&] { ++done; });
    EXPECT_EQ(done, 1);

    const Owner features;
    // Both listeners store their hold here, so done stays at 1 after the first pop and reaches 2
    // with the second.
    std::vector<MatchLife::Hold> holds;
    for (int listener = 0; listener < 2; ++listener)
        MatchLife::MatchEnded.Add(
            &features, [&](const MatchLife::MatchEnd&, MatchLife::Hold hold) { holds.push_back(hold); });
    MatchLife::EndMatch({}, [&] { ++done; });
    holds.pop_back();
    EXPECT_EQ(done, 1);
    holds.pop_back();
    EXPECT_EQ(done, 2);
}

TEST(MatchLife, EachMatchHasValuesOfItsOwn)
{
    OfMatch<int> won;
    MatchLife::Enter("1");
    *won = 3;
    MatchLife::StartRound({.id = "1", .match = nullptr});
    EXPECT_EQ(*won, 3);
    MatchLife::EndMatch({}, {});
    EXPECT_EQ(*won, 3) << "for the results";
    MatchLife::Enter("1"); // a rematch that keeps the id
    EXPECT_EQ(*won, 0);
    *won = 2;
    MatchLife::StartRound({.id = "2", .match = nullptr}); // after a return from elsewhere
    EXPECT_EQ(*won, 0);
}
