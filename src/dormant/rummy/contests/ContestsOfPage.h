#pragma once

#include "cardGames/contests/Contest.h"
#include "cardGames/models/World.h"

namespace rummy {

// Tells which contests count at the tables of a lobby page.
struct ContestsOfPage {
    static constexpr int none = -1;

    // The running contests with tables between these buy-ins.
    static ContestsList::Contests GetOnGoingContestsInRange(const ContestsList& contests, int64_t minBuyIn,
                                                            int64_t maxBuyIn);
    // Returns the id of a contest for each table, or `none`. Where no contest runs, it is one that is over.
    static std::vector<int> GetTables(const Page& page, const ContestsList& contests, int playerLevel);
};

}
