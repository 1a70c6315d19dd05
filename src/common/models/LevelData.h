#pragma once

#include "common/rewards/Bonus.h"

namespace common {

// A row of the level table.
struct LevelData {
    int32_t level = 0;
    int32_t xpThreshold = 0; // the experience that completes the level
    std::shared_ptr<BonusAwarded> levelBonus;
    std::vector<std::shared_ptr<Bonus>> newBonuses; // those that this level unlocks; no message fills this
};

}
