/*
 * Checks the prize and the next better line for a rank, and the arrows that show how players have
 * moved. WithPaytable builds a contest with one column and a pool of 10,000, so each prize can be
 * worked out from the percentage of its line. The movement test compares the same four players
 * with different earlier snapshots.
 */
#include "cardGames/contests/Contest.h"
#include "cardGames/contests/ContestsController.h"

namespace cardGames {

namespace {

// With lines for the ranks 1, 2 to 3, and 4 to 10.
Contest WithPaytable(int players)
{
    Contest contest;
    const auto paytable = std::make_shared<ContestPaytable>();
    ContestPaytableColumn& column = paytable->columns.emplace_back();
    // The first test finds this column for a contest with 0 players, so a minimum of 1 set this
    // way has to let 0 in as well.
    column.SetMinPlayers(1);
    column.maxPlayers = 20;
    // Each line has its first rank, last rank and percentage of the pool. 12.35 percent of 10,000
    // is 1,235, which the test expects as 1,240, so prizes are rounded.
    column.lines = {{1, 1, 50}, {2, 3, 12.35F}, {4, 10, 3, true}};
    contest.contestPaytable = paytable;
    contest.totalPlayers = players;
    contest.contestJackpot.InitContestJackpot(10'000, 10'000);
    return contest;
}

}

TEST(ContestTest, EachRankHasItsPrizeAndTheNextStepAboveIt)
{
    const Contest contest = WithPaytable(0);
    const struct {
        int rank;
        int64_t prize;
        int nextRank; // 0 in the best line
    } rows[] = {{0, 0, 10}, {1, 5000, 0}, {2, 1240, 1}, {5, 300, 3}, {10, 300, 3}, {11, 0, 10}};
    // Ranks 0 and 11 lie in no line: they win nothing, and their next step is the last line, which
    // ends at 10. From rank 5 the next step is the line that ends at 3.
    for (const auto& row : rows) {
        EXPECT_EQ(contest.FindPrizeMatch(row.rank), row.prize) << row.rank;
        const ContestPaytableLine* next = contest.FindNextRankAndPrize(row.rank);
        EXPECT_EQ(next ? next->maxRank : 0, row.nextRank) << row.rank;
    }
    // No column covers so many players.
    EXPECT_FALSE(WithPaytable(21).FindActivePaytable() || WithPaytable(21).FindNextRankAndPrize(5));
    EXPECT_EQ(WithPaytable(21).FindPrizeMatch(1), 0);
}

TEST(ContestTest, RankMovementComparesWithTheLastSnapshot)
{
    using Movement = ContestPlayer::RankMovement;
    Contest::Players players(4);
    for (size_t i = 0; i < players.size(); ++i) {
        players[i].id = int(i) + 1;
        players[i].rank = int(i) + 1;
    }
    const auto movements = [&](const ActiveContest::Ranks& snapshot, bool newIsUp) {
        // A copy, because the call writes the movements into the players it is given.
        Contest::Players moved = players;
        const auto next = ContestsController::SetPlayersRanksMovement(snapshot, moved, newIsUp);
        // The returned snapshot holds the present ranks, whatever the earlier one was.
        EXPECT_EQ(next, (ActiveContest::Ranks{{1, 1}, {2, 2}, {3, 3}, {4, 4}}));
        std::vector<Movement> result;
        for (const ContestPlayer& player : moved)
            result.push_back(player.rankMovement);
        return result;
    };
    using Row = std::vector<Movement>;
    const auto none = Movement::None;
    EXPECT_EQ(movements({}, true), (Row{none, none, none, none}));
    // Player 1 came from rank 2 and goes up, and player 2 came from 1 and goes down. Player 4 is
    // missing from the snapshot, so newIsUp decides. An empty snapshot, as above, moves nobody
    // even with newIsUp set.
    EXPECT_EQ(movements({{1, 2}, {2, 1}, {3, 3}}, true),
              (Row{Movement::Up, Movement::Down, none, Movement::Up}));
    EXPECT_EQ(movements({{1, 2}, {2, 1}, {3, 3}}, false), (Row{Movement::Up, Movement::Down, none, none}));
}

}
