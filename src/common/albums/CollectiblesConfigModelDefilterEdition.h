#pragma once

#include "common/goods/TableFilterData.h"

#include <memory>
#include <vector>

namespace common {

// The album rewards for a match at certain tables of the lobby.
struct CollectiblesConfigModelDefilterEdition {
    int32_t numberOfGuaranteedPacks = 0;
    bool hasCardsBonus = false;
    bool hasStarsBoost = false;
    bool hasWildBoost = false;
    int32_t rarityBoostType = 0;
    int32_t rarityMania = 0; // above 0, the table shows the rarity-mania mark
    std::vector<int32_t> rarity;
    std::shared_ptr<const TableFilterData> tableFilterData;
};

}
