#pragma once

#include "common/rewards/Bonus.h"

#include "engine/data/Json.h"

namespace cardGames {

// Reads the bonuses that the player may collect.
class CardGamesBonusModelParser {
public:
    // Null for a kind that is not collected here.
    static std::shared_ptr<Bonus> ParseBonus(const Json& json);
};

}
