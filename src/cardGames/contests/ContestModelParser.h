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
    // Reads the standings that come with the start and the end of a match: fills the mini leaderboards of the
    // contest that they name. Returns that contest, or null.
    static std::shared_ptr<Contest> ParseStandings(const Json& matchData, const ContestsList& contests);
    static std::vector<ClaimContestData> ParseAwards(const Json& awards);
    static std::vector<ContestDynamicData> ParseDynamicDataList(const Json& reply);
};

}
