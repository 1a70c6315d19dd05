/*
 * Tests one table against a filter, and accepts it only if buy-in, sub-variant, variant and the
 * demand for special tables all agree.
 */
#include "rummy/lobby/LevelsUtils.h"

#include "rummy/models/RummySitAndGoMatch.h"
#include "rummy/models/RummyTableFilterData.h"

namespace rummy {

bool LevelsUtils::IsMatchInFilter(const RummySitAndGoMatch& match, const RummyTableFilterData& filter)
{
    return match.buyIn >= filter.minBuyIn && match.buyIn <= filter.maxBuyIn &&
           filter.IsSubVariantContained(match.subVariant) && filter.IsVariantContained(match.variant) &&
           (match.isSpecial || !filter.specialOnly);
}

}
