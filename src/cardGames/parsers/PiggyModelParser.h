#pragma once

#include "cardGames/models/UserPiggyData.h"

#include "engine/data/Json.h"

namespace cardGames::parsers {

// Reads the replies of the piggy bank's service.
class PiggyModelParser {
public:
    static std::shared_ptr<models::UserPiggyData> ParseUserPiggyData(const engine::data::Json& reply);
    static models::EndGamePiggyData ParseEndGamePiggyData(const engine::data::Json& reply);
};

}
