#pragma once

#include "features/minigame/MiniGameModel.h"
#include "foundation/Query.h"

namespace features::minigame {

// The requests to the mini game's service.
struct MiniGameCommands {
    static Query<MiniGamePlan> GetActivePlans();
    static Query<MiniGameProgress> GetUserPlanProgress(PlanType planType);
    static Query<MiniGameActionModel> UserPlay(PlanType planType, UserAction userAction);

    // For testers. Each changes the player's game on the server, and the screen shows it when it opens again.
    static Query<bool> AwardGemsCheat(PlanType planType, int gemsNumber);
    static Query<bool> AwardTicketsCheat(int ticketNumber);
    static Query<bool> SkipStagesCheat(PlanType planType, int stageId);
    static Query<bool> SkipTiersCheat(PlanType planType, int tierId);
    static Query<bool> PurgeUserPlanCheat(PlanType planType);
};

}
