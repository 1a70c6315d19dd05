#pragma once

#include "common/models/Bonus.h"

#include "engine/data/Json.h"

namespace cardGames::parsers {

// Reads the bonuses that the player may collect.
class CardGamesBonusModelParser {
public:
    // Null for a kind that is not collected here.
    static std::shared_ptr<common::models::Bonus> ParseBonus(const engine::data::Json& json);
};

}
