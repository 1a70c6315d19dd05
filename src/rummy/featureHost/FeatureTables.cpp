#include "rummy/featureHost/FeatureTables.h"

#include "rummy/lobby/LevelsUtils.h"

namespace rummy {

RummyTableFilterData GetRummyTableFilterData(const features::TableFilterData& filter)
{
    const std::vector<std::string> variants(filter.Variants.begin(), filter.Variants.end());
    const std::vector<std::string> subVariants(filter.SubVariants.begin(), filter.SubVariants.end());
    auto result = RummyTableFilterData::ParseDefilterData(filter.MinBuyIn, filter.MaxBuyIn, variants,
                                                          subVariants, filter.GameModeType);
    result.m_specialOnly = filter.IsSpecialOnly;
    return result;
}

const features::TableConfigData* FindTableConfig(const features::TablePlanConfigModel& plan,
                                                 const RummySitAndGoMatch& match)
{
    const size_t count = std::min(plan.configs.size(), plan.tableFilterDatas.size());
    for (size_t i = 0; i < count; ++i)
        if (LevelsUtils::IsMatchInFilter(match, GetRummyTableFilterData(plan.tableFilterDatas[i])))
            return &plan.configs[i];
    return nullptr;
}

}
