#pragma once

#include "cardGames/missions/Mission.h"
#include "foundation/BalanceHold.h"

namespace rummy {

// The prize of a challenge, which the player has already been credited with, or that of a whole mission,
// which is still to be claimed.
struct MissionPrize {
    MissionTypes type = MissionTypes::Standard;
    int missionId = 0;
    int challengeOrder = -1; // -1 for the whole mission
    GoodsPointer goods;
    BalanceHold credited{}; // of a challenge
};

}
