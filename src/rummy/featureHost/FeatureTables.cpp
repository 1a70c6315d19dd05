/*
 * Finds which entry of a feature's plan applies to a rummy match, by converting each of the plan's
 * filters to rummy's own form and testing the match against it.
 */
#include "rummy/featureHost/FeatureTables.h"

#include "rummy/lobby/LevelsUtils.h"

namespace rummy {

RummyTableFilterData GetRummyTableFilterData(const features::TableFilterData& filter)
{
    const std::vector<std::string> variants(filter.variants.begin(), filter.variants.end());
    const std::vector<std::string> subVariants(filter.subVariants.begin(), filter.subVariants.end());
    auto result = RummyTableFilterData::ParseDefilterData(filter.minBuyIn, filter.maxBuyIn, variants,
                                                          subVariants, filter.gameModeType);
    result.specialOnly = filter.isSpecialOnly;
    return result;
}

const features::TableConfigData* FindTableConfig(const features::TablePlanConfigModel& plan,
                                                 const RummySitAndGoMatch& match)
{
    // Filters and configs are paired by index, so with 3 configs and 2 filters only the first 2
    // are tried. The first match wins, and the returned pointer is valid only as long as the
    // plan's configs.
    const size_t count = std::min(plan.configs.size(), plan.tableFilterData.size());
    for (size_t i = 0; i < count; ++i)
        if (LevelsUtils::IsMatchInFilter(match, GetRummyTableFilterData(plan.tableFilterData[i])))
            return &plan.configs[i];
    return nullptr;
}

}
