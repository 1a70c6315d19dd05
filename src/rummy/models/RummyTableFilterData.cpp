#include "rummy/models/RummyTableFilterData.h"

namespace rummy {

RummyTableFilterData RummyTableFilterData::ParseDefilterData(std::int32_t minBuyIn, std::int32_t maxBuyIn,
                                                             std::span<const std::string> variants,
                                                             std::span<const std::string> subVariants,
                                                             std::string_view gameType)
{
    RummyTableFilterData filter;
    filter.m_minBuyIn = minBuyIn;
    filter.m_maxBuyIn = maxBuyIn;
    filter.m_playingVariants = ParseVariantsFromString(variants);
    filter.m_playingSubVariants = ParseSubVariantsFromString(subVariants);
    filter.m_gameType = GetGameType(gameType);
    return filter;
}

bool RummyTableFilterData::Equals(const TableFilterData& other) const
{
    const auto* filter = dynamic_cast<const RummyTableFilterData*>(&other);
    return filter && TableFilterData::Equals(other) && m_playingVariants == filter->m_playingVariants &&
           m_gameType == filter->m_gameType;
}

}
