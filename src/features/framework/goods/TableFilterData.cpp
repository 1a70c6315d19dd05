#include "features/framework/goods/TableFilterData.h"

namespace features::framework {

namespace {

std::set<std::string> ReadNames(const Json& array)
{
    std::set<std::string> names;
    for (const Json& name : array)
        names.insert(name.Text());
    return names;
}

std::set<std::string> ReadNames(const CompositeParam& param, int index)
{
    if (!param.ContainsComp(index))
        return {};
    const auto names = param.GetComp(index).ToStringList();
    return {names.begin(), names.end()};
}

}

TableFilterData TableFilterData::Parse(const Json& tableFilterJson)
{
    return {.MinBuyIn = tableFilterJson["min"].Int(),
            .MaxBuyIn = tableFilterJson["max"].Int(),
            .IsSpecialOnly = tableFilterJson["iSl"].Int() == 1,
            .GameModeType = tableFilterJson["gMe"].Text(),
            .Variants = ReadNames(tableFilterJson["gVt"]),
            .SubVariants = ReadNames(tableFilterJson["gSVt"])};
}

TableFilterData TableFilterData::Parse(const CompositeParam& param)
{
    TableFilterData filter{.Variants = ReadNames(param, PARAM_VARIANTS),
                           .SubVariants = ReadNames(param, PARAM_SUB_VARIANTS)};
    if (param.ContainsComp(PARAM_GAME_MODE_TYPE))
        filter.GameModeType = param.GetComp(PARAM_GAME_MODE_TYPE).GetString(0);
    return filter;
}

}
