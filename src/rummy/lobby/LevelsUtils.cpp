#include "rummy/lobby/LevelsUtils.h"

#include "rummy/models/RummySitAndGoMatch.h"
#include "rummy/models/RummyTableFilterData.h"

namespace rummy {

bool LevelsUtils::IsMatchInFilter(const RummySitAndGoMatch& match, const RummyTableFilterData& filter)
{
    return HasBuyInAndVariant(match, filter) && (match.isSpecial || !filter.specialOnly);
}

bool LevelsUtils::HasBuyInAndVariant(const RummySitAndGoMatch& match, const RummyTableFilterData& filter)
{
    return match.buyIn >= filter.minBuyIn && match.buyIn <= filter.maxBuyIn &&
           filter.IsSubVariantContained(match.subVariant) && filter.IsVariantContained(match.variant);
}

}
