#pragma once

#include "features/framework/comm/MMessage.h"
#include "features/monopoly/MonopolyModel.h"

namespace features::monopoly {

struct MonopolyCollectionModel {
    CollectionType collectionType = CollectionType::Tier;
    TollgroveGoodsList goods{};
};

// The board game as a game server could send it, for a host that carries its features' traffic there. The
// card game asks the board game's service instead.
struct MonopolyParser {
    static MonopolyPlanModel ParsePlanCommand(const MMessage& message);                   // "Q1"
    static AwardDataModel ParseAwardItemsCommand(const MMessage& message);                // "Q2"
    static TablePlanConfigModel ParseTableConfiguration(const MMessage& message);         // "Q3"
    static MonopolyProgressModel ParseProgressCommand(const MMessage& message);           // "Q4"
    static MonopolyRollDiceModel ParseMonopolyRollDiceCommand(const MMessage& message);   // "Q5"
    static MonopolyCollectionModel ParseCollectPrizeCommand(const MMessage& message);     // "Q6"
    static MonopolyGoCollectModel ParseMonopolyGoCollectCommand(const MMessage& message); // "Q7"
    // Returns the gems that are left.
    static int64_t ParseMonopolyPayPrisonGemsCommand(const MMessage& message); // "Q8"
    // These return a number of rolls: those of the guide, and those that a match has earned.
    static int ParseMonopolyFtueCommand(const MMessage& message);        // "Q9"
    static int ParseAwardedMonopolyRollCommand(const MMessage& message); // "QB"
};

}
