#pragma once

#include "features/framework/content/TablePlanConfigModel.h"
#include "features/race/RaceModels.h"

namespace features::race {

// The race as a game server could send it, for a host that carries its features' traffic there. The card game
// asks the race's service instead.
struct RaceParser {
    static RacePlanModel ParsePlanCommand(const MMessage& message);               // "R1"
    static AwardDataModel ParseAwardCommand(const MMessage& message);             // "R2"
    static TablePlanConfigModel ParseTableConfiguration(const MMessage& message); // "R3"
    static RaceProgressModel ParseProgressCommand(const MMessage& message);       // "R4" and "R5"
    static RaceCollectionModel ParseCollectCommand(const MMessage& message);      // "R6"
};

}
