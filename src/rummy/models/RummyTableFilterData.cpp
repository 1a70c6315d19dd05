/*
 * Builds a table filter from the server's values and compares filters. Variants and sub-variants
 * end up in sets, so neither their order nor repeats in the lists affect equality.
 */
#include "rummy/models/RummyTableFilterData.h"

namespace rummy {

RummyTableFilterData RummyTableFilterData::ParseDefilterData(int64_t minBuyIn, int64_t maxBuyIn,
                                                             std::span<const std::string> variants,
                                                             std::span<const std::string> subVariants,
                                                             std::string_view gameType)
{
    RummyTableFilterData filter;
    filter.minBuyIn = minBuyIn;
    filter.maxBuyIn = maxBuyIn;
    filter.playingVariants = ParseVariantsFromString(variants);
    filter.playingSubVariants = ParseSubVariantsFromString(subVariants);
    filter.gameType = GetGameType(gameType);
    return filter;
}

bool RummyTableFilterData::Equals(const TableFilterData& other) const
{
    // The cast gives null for another kind of filter. The test of the pointer must stay first, as
    // it stops the comparison before the pointer is used.
    const auto* filter = dynamic_cast<const RummyTableFilterData*>(&other);
    return filter && TableFilterData::Equals(other) && playingVariants == filter->playingVariants &&
           playingSubVariants == filter->playingSubVariants && gameType == filter->gameType;
}

}
