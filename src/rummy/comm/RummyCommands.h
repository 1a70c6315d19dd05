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
};

}
