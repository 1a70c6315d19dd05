#pragma once

#include "rummy/models/RummyModelParser.h"
#include "rummy/models/RummyUserStats.h"

#include "cardGames/comm/CardGamesCommands.h"

namespace rummy {

// The commands that rummy adds for the main backend.
class RummyCommands final : public CardGamesCommands {
public:
    static Query<std::shared_ptr<RummySitAndGoMatch>> GetTableData(const Text& tableId)
    {
        return {Plain("getTable", {{"gTId", tableId}}),
                [](const Json& table) { return RummyModelParser::ParseRummyMatch(table); }};
    }

    // --- player statistics, for profiles
    static Query<std::shared_ptr<RummyUserStats>> OwnStats(int level)
    {
        return {Signed("playerProfile", {{"lel", level}}).ThatMovesNothing(), RummyUserStats::ParseUserStats};
    }
    static Query<std::shared_ptr<RummyUserStats>> StatsOf(int userId)
    {
        return {Signed("playerProfile", {{"tPId", userId}}).ThatMovesNothing(),
                RummyUserStats::ParseUserStats};
    }
    struct OtherUserStats {
        std::shared_ptr<RummyUserStats> userStats;
        std::int64_t xp = 0;
        std::int32_t level = 0;
        std::int64_t totalLevelXp = 0;
        std::int64_t coinsBalance = -1; // The server need not tell it.
    };
    // Requests a player's statistics, or with a level those of a typical player of that level at that table.
    static Query<OtherUserStats> RequestUserStats(std::optional<int> level, int userId, const Match& match)
    {
        const Json::Member who = level ? Json::Member{"lel", *level} : Json::Member{"uky", userId};
        return {Plain("getOpponentStats", {who, {"tId", match.id}, {"bIn", match.buyIn}}),
                [](const Json& reply) {
                    return OtherUserStats{RummyUserStats::ParseUserStats(reply["uSs"]), reply["xp"].Long(),
                                          reply["lel"].Int(), reply["xTd"].Long(), reply["cBe"].Long(-1)};
                }};
    }
};

}
