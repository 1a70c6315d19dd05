#pragma once

#include "cardGames/contests/Contest.h"

#include "engine/data/Json.h"

namespace cardGames {

// Parses contests, their prizes and their leaderboards.
class ContestModelParser {
public:
    using Contests = std::vector<std::shared_ptr<Contest>>;

    static Contests ParseContests(const Json& lists);
    static ContestPaytable ParsePaytable(const Json& paytable);
    static Contest::Players ParseContestPlayers(const Json& players);
    // Fills the mini leaderboards of the contest that the data names. Returns that contest, or null.
    static std::shared_ptr<Contest> ParseMiniLeaderBoard(const Json& leaderBoard);
    // The same for the compressed data from the start of a match.
    static std::shared_ptr<Contest> HandleContests(const std::string& data);
    static std::vector<ClaimContestData> ParseAwards(const Json& awards);
    static std::vector<ContestDynamicData> ParseDynamicDataList(const Json& reply);
};

}
