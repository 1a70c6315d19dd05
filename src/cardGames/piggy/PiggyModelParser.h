#pragma once

#include "cardGames/piggy/UserPiggyData.h"

#include "engine/data/Json.h"

namespace cardGames {

// Reads the replies of the piggy bank's service.
class PiggyModelParser {
public:
    static std::shared_ptr<UserPiggyData> ParseUserPiggyData(const Json& reply);
    static EndGamePiggyData ParseEndGamePiggyData(const Json& reply);
};

}
