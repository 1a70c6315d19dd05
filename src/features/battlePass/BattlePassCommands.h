#pragma once

#include "features/battlePass/BattlePassModel.h"
#include "foundation/Query.h"

namespace features::battlePass {

// The requests to the pass's service.
struct BattlePassCommands {
    static Query<BattlePassPlan> GetActivePlan();
    // The leftovers come with the answer to GetActivePlan, also if no season runs.
    static BattlePassLeftovers ReadLeftovers(const Json& reply);
    static Query<BattlePassProgress> GetUserPlanProgress();
    static Query<TollgroveGoodsList> CollectStagePrizes(Tier tier, int stage);

    // For testers. Each changes the player's progress on the server.
    static Query<bool> PurgePlanCheat();
    static Query<bool> SetBalanceCheat(int balance);
    static Query<bool> SetStepCheat(int step);
    static Query<bool> SetTierCheat(Tier tier, bool eligible);
};

}
