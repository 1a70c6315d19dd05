#pragma once

#include "rummy/rules/Variant.h"

#include "common/goods/TableFilterData.h"

#include <vector>

namespace rummy {

// Selects the tables on which a mission, quest, voucher or event counts. An empty set matches everything.
struct RummyTableFilterData final : TableFilterData {
    // From the letters of the server's filters.
    static RummyTableFilterData ParseDefilterData(int64_t minBuyIn, int64_t maxBuyIn,
                                                  std::span<const std::string> variants,
                                                  std::span<const std::string> subVariants,
                                                  std::string_view gameType);

    bool IsVariantContained(Variant variant) const
    {
        return playingVariants.empty() || playingVariants.contains(variant);
    }
    bool IsSubVariantContained(SubVariant subVariant) const
    {
        return playingSubVariants.empty() || playingSubVariants.contains(subVariant);
    }
    bool NamesVariants() const
    {
        return !playingVariants.empty() || !playingSubVariants.empty() || !unifiedVariants.empty();
    }
    bool IsGameTypeContained(GameType gameType) const { return gameType == this->gameType; }

    // Compares everything but `unifiedVariants`.
    bool Equals(const TableFilterData& other) const override;

    std::set<Variant> playingVariants;
    std::set<SubVariant> playingSubVariants;
    GameType gameType = GameType::Gin;
    // "RegularC4P": names of a variant and a sub-variant that count together, when the server sends pairs.
    std::vector<std::string> unifiedVariants;
};

}
