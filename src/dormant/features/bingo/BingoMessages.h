#pragma once

#include "features/bingo/BingoModel.h"
#include "features/framework/comm/MMessage.h"

namespace features::bingo {

// Bingo as a game server could send it, for a host that carries its features' traffic there. The card game
// asks the bingo service instead.
struct BingoParser {
    static BingoPlanModel ParsePlanCommand(const MMessage& message);                      // "H1"
    static BingoProgressModel ParseProgressCommand(const MMessage& message);              // "H2"
    static BingoDrawBallModel ParseDrawBallCommand(const MMessage& message);              // "H3"
    static BingoCollectionModel ParseBingoTierCollectionCommand(const MMessage& message); // "H4"
    static BingoCollectionModel ParseBingoPlanCollectionCommand(const MMessage& message); // "H5"
    static BingoUseBlockBreakerBoosterModel
    ParseUseBlockBreakerBoosterCommand(const MMessage& message);                             // "H6"
    static BingoUseMagnetBoosterModel ParseUseMagnetBoosterCommand(const MMessage& message); // "H7"
    static BingoUseJokerBoosterModel ParseUseJokerBoosterCommand(const MMessage& message);   // "H8"
    static bool ParseFtueCompletedCommand(const MMessage& message);                          // "H9"
};

}
