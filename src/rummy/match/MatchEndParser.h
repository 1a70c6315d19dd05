#pragma once

#include "cardGames/endGame/EndGameExtraData.h"
#include "engine/core/Event.h"

namespace rummy {

// Reads what the server adds to the end of a round or match.
class MatchEndParser {
public:
    // A balance that looks wrong is reported.
    static EndGameExtraData ParseEndGameExtraData(const Json& data);
    // The same for the end of a round, which need not carry a balance.
    static EndGameExtraData ParseEndRoundExtraData(const Json& data);
    static LevelData ParseLevelData(const Json& levelUp);

    static inline Event<std::int32_t> LevelUp; // the new level
};

}
