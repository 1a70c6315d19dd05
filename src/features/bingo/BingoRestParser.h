#pragma once

#include "features/bingo/BingoModel.h"

namespace features::bingo {

// Reads the replies of the bingo service. A reply that lacks a required member throws an Error. A single bad
// entry, such as a bomb without its tile, is logged and left out.
class BingoRestParser {
public:
    static BingoPlanModel ParsePlanCommand(const Json& reply);
    static BingoProgressModel ParseProgressCommand(const Json& reply);
    static BingoDrawBallModel ParseDrawBallCommand(const Json& reply);
    static BingoCollectionModel ParseBingoCollectionCommand(const Json& reply); // of a card or of the season
    static BingoUseJokerBoosterModel ParseUseJokerBoosterCommand(const Json& reply);
    static BingoUseMagnetBoosterModel ParseUseMagnetBoosterCommand(const Json& reply);
    static BingoUseBlockBreakerBoosterModel ParseUseBlockBreakerBoosterCommand(const Json& reply);
};

}
