#pragma once

#include "features/framework/goods/TableFilterData.h"

#include <vector>

namespace features::framework {

// How many items of a feature the player gets when something happens at a table.
struct GameEvent {
    int gameEvent = 0;
    int itemValue = 0;
};

enum class SpecialTableType { All, NonSpecial, OnlySpecial };

// What a feature gives at some of the tables.
struct TableConfigData {
    int64_t minBet = 0;
    int64_t maxBet = 0;
    float itemsFactor = 0;
    std::vector<GameEvent> gameEvents{};
    SpecialTableType specialTableType = SpecialTableType::All;

    const GameEvent* GetEvent(int gameEventType) const; // or null
};

// The tables at which a plan gives its items. The filter at an index tells to which tables the configuration
// at that index applies.
struct TablePlanConfigModel {
    int planId = -1; // until the server has told them
    std::vector<TableConfigData> configs{};
    std::vector<TableFilterData> tableFilterData{};

    // Reads the list of configurations in a reply, which has no plan id.
    static TablePlanConfigModel Parse(const Json& configurations);
    // Reads a message of the game server, which has bets in place of filters.
    static TablePlanConfigModel Parse(const MMessage& message, std::string_view featureName);
};

}
