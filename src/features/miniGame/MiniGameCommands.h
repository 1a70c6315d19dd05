#pragma once

#include "features/miniGame/MiniGameModel.h"
#include "foundation/Query.h"

namespace features::miniGame {

// The numbers are those of a game server.
enum class MiniGameCheat { PurgeUserPlan, AwardAddTicket, AwardAddGems, SkipTier, SkipStage };

// The requests to the mini game's service.
struct MiniGameCommands {
    static Query<MiniGamePlan> GetActivePlans();
    static Query<MiniGameProgress> GetUserPlanProgress(PlanType planType);
    static Query<MiniGameActionModel> UserPlay(PlanType planType, UserAction userAction);

    // Changes a tester's game on the server. The screen shows it when it opens again.
    static Query<bool> Cheat(MiniGameCheat cheat, PlanType planType, int amount);
};

}
