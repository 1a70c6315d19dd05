#pragma once

#include "features/monopoly/MonopolyModel.h"
#include "foundation/Query.h"

namespace features::monopoly {

// The requests to the board game's service.
struct MonopolyCommands {
    static Query<MonopolyPlanModel> GetActivePlan(int appStoreId);
    static Query<MonopolyProgressModel> GetUserPlanProgress(int appStoreId);
    static Query<TablePlanConfigModel> GetInGameConfigurations();
    static Query<MonopolyRollDiceModel> RollDice();
    static Query<TollgroveGoodsList> CollectPrize(CollectionType type);
    static Query<MonopolyGoCollectModel> GoCompleted();
    static Query<int64_t> HandleOutOfPrison(); // returns the gems that are left
    static Query<bool> HandleFtueDone();

    // For testers. Each changes the player's board on the server.
    static Query<MonopolyRollDiceModel> SetNextRollValue(int diceValue);
    static Query<bool> Cheat(const std::string& command, const Json& body);
};

}
