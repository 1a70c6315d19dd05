#pragma once

#include "rummy/rules/Variant.h"

#include "common/models/TableFilterData.h"

#include <vector>

namespace rummy {

// Selects the tables on which a mission, quest, voucher or event counts. An empty set matches everything.
struct RummyTableFilterData final : TableFilterData {
    // From the letters of the server's filters.
    static RummyTableFilterData ParseDefilterData(std::int32_t minBuyIn, std::int32_t maxBuyIn,
                                                  std::span<const std::string> variants,
                                                  std::span<const std::string> subVariants,
                                                  std::string_view gameType);

    bool IsVariantContained(Variant variant) const
    {
        return m_playingVariants.empty() || m_playingVariants.contains(variant);
    }
    bool IsSubVariantContained(SubVariant subVariant) const
    {
        return m_playingSubVariants.empty() || m_playingSubVariants.contains(subVariant);
    }
    bool IsGameTypeContained(GameType gameType) const { return gameType == m_gameType; }

    // The sub-variants are ignored.
    bool Equals(const TableFilterData& other) const override;

    std::set<Variant> m_playingVariants;
    std::set<SubVariant> m_playingSubVariants;
    GameType m_gameType = GameType::Gin;
    // "RegularC4P": names of a variant and a sub-variant that count together, when the server sends pairs.
    std::vector<std::string> UnifiedVariants;
};

}
