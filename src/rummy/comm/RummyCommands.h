#pragma once

#include "rummy/models/RummyUserStats.h"
#include "rummy/parsers/RummyModelParser.h"

#include "cardGames/comm/CardGamesCommands.h"

namespace rummy::comm {

using common::comm::Query;

// What rummy asks of the main backend besides.
class RummyCommands final : public cardGames::comm::CardGamesCommands {
public:
    static Query<std::shared_ptr<models::RummySitAndGoMatch>> GetTableData(const Text& tableId)
    {
        return {Plain("getTable", {{"gTId", tableId}}),
                [](const Json& table) { return parsers::RummyModelParser::ParseRummyMatch(table); }};
    }

    // --- players' records, as their profiles show them
    static Query<std::shared_ptr<models::RummyUserStats>> OwnStats(int level)
    {
        return {Signed("playerProfile", {{"lel", level}}), models::RummyUserStats::ParseUserStats};
    }
    static Query<std::shared_ptr<models::RummyUserStats>> StatsOf(int userId)
    {
        return {Signed("playerProfile", {{"tPId", userId}}), models::RummyUserStats::ParseUserStats};
    }
    struct OtherUserStats {
        std::shared_ptr<models::RummyUserStats> user_stats;
        std::int64_t xp = 0;
        std::int32_t level = 0;
        std::int64_t total_level_xp = 0;
        std::int64_t coins_balance = 0;
    };
    // Of a player, or with a level of somebody who has it and would play that match.
    static Query<OtherUserStats> RequestUserStats(std::optional<int> level, int userId,
                                                  const cardGames::models::Match& match)
    {
        const Json::Member who = level ? Json::Member{"lel", *level} : Json::Member{"uky", userId};
        return {Plain("getOpponentStats", {who, {"tId", match.m_id}, {"bIn", match.m_buy_in}}),
                [](const Json& reply) {
                    return OtherUserStats{models::RummyUserStats::ParseUserStats(reply["uSs"]),
                                          reply["xp"].Long(), reply["lel"].Int(), reply["xTd"].Long(),
                                          reply["cBe"].Long()};
                }};
    }
};

}
