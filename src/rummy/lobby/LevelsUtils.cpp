#include "rummy/lobby/LevelsUtils.h"

#include "rummy/models/RummySitAndGoMatch.h"
#include "rummy/models/RummyTableFilterData.h"

namespace rummy {

bool LevelsUtils::IsMatchInFilter(const RummySitAndGoMatch& match, const RummyTableFilterData& filter)
{
    return match.m_buy_in >= filter.m_minBuyIn && match.m_buy_in <= filter.m_maxBuyIn &&
           filter.IsSubVariantContained(match.SubVariant) && filter.IsVariantContained(match.Variant) &&
           (match.is_special || !filter.m_specialOnly);
}

}
