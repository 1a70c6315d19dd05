/*
 * Offers one static function for each contest request, which returns a Query and so leaves the
 * sending to the caller. Inheritance is private, so the helpers of the base class stay out of
 * reach of callers.
 */
#pragma once

#include "cardGames/comm/CardGamesCommands.h"
#include "cardGames/contests/Contest.h"

namespace cardGames {

// The contests' commands for the main backend.
class ContestCommands : CardGamesCommands {
public:
    static Query<std::vector<std::shared_ptr<Contest>>> GetContests(bool ongoing, bool future,
                                                                    bool completed);
    struct Paytable {
        ContestPaytable contestPaytable;
        Json paytableJson; // to be kept
    };
    static Query<Paytable> GetContestsPaytable(int paytableId);
    struct Leaderboard {
        int contestId = 0;
        Contest::Players contestPlayers;
    };
    static Query<Leaderboard> GetContestsLeaderboard(int contestId);
    static Query<std::vector<ContestDynamicData>> GetContestsDynamicData(const std::vector<int>& contestIds);

    // Reading the reply reports wins to tracking, so this is more than a plain read.
    static Query<std::vector<ClaimContestData>> GetContestAwards();
    // The caller shows and credits the goods.
    static Query<Claim> ClaimContestReward(int contestId);
};

}
