#pragma once

#include "common/models/TableFilterData.h"

#include <memory>
#include <vector>

namespace common {

// The album rewards for a match at certain tables of the lobby.
struct CollectiblesConfigModelDefliterEdition {
    int32_t m_numberOfGuaranteedPacks = 0;
    bool m_hasCardsBonus = false;
    bool m_hasStarsBoost = false;
    bool m_hasWildBoost = false;
    int32_t m_rarityBoostType = 0;
    int32_t m_rarityMania = 0; // above 0, the table shows the rarity-mania mark
    std::vector<int32_t> m_rarity;
    std::shared_ptr<const TableFilterData> m_tableFilterData;
};

}
