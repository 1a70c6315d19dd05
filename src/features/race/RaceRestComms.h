#pragma once

#include "features/framework/content/TablePlanConfigModel.h"
#include "features/race/RaceModels.h"
#include "foundation/Query.h"

namespace features::race {

// The requests to the race's service.
struct RaceRestComms {
    static constexpr const char* commandGetActivePlan = "getActivePlan";
    static constexpr const char* commandAssignUser = "assignUserToRace";

    static Query<RacePlanModel> GetRacePlan();
    // Every answer tells how far the racers have moved since the last one that did not keep the balances.
    static Query<RaceProgressModel> GetPlanProgress(bool shouldKeepPreviousBalance);
    static Query<RaceProgressModel> AssignUserToRace();
    // Collects the prize, or confirms that the player has seen that he has won nothing.
    static Query<RaceCollectionModel> CollectPrize(bool isWinner);
    static Query<TablePlanConfigModel> GetTableConfig(); // of the race that the player runs

    // --- for testers
    static Query<Json> PurgePlan();
    static Query<Json> InstantWin();
    static Query<Json> InstantLose();
    static Query<Json> SetUserItems(int64_t amount);
    static Query<Json> SetOpponentsItemsBalance(const std::vector<int>& balances);
    static Query<Json> SetTimer(int minutes);
};

}
