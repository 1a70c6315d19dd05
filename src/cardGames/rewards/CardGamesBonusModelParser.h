#pragma once

#include "common/rewards/Bonus.h"

#include "engine/data/Json.h"

namespace cardGames {

// Reads the bonuses that the player may collect.
class CardGamesBonusModelParser {
public:
    static std::vector<std::shared_ptr<Bonus>> ParseBonuses(const Json& list);
    // Returns null for a kind of bonus that this game does not collect.
    static std::shared_ptr<Bonus> ParseBonus(const Json& json);
};

}
