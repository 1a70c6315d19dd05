/*
 * Reads table filters from JSON and from game server messages into one structure. The names go
 * into sets, so two filters that give the same variants in another order, or twice, compare equal.
 */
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
    // This check comes before GetComp so that a message without the list gives an empty set, which
    // restricts nothing.
    if (!param.ContainsComp(index))
        return {};
    const auto names = param.GetComp(index).ToStringList();
    return {names.begin(), names.end()};
}

}

TableFilterData TableFilterData::Parse(const Json& tableFilterJson)
{
    return {.minBuyIn = tableFilterJson["min"].Long(),
            .maxBuyIn = tableFilterJson["max"].Long(),
            .isSpecialOnly = tableFilterJson["iSl"].Int() == 1,
            .gameModeType = tableFilterJson["gMe"].Text(),
            .variants = ReadNames(tableFilterJson["gVt"]),
            .subVariants = ReadNames(tableFilterJson["gSVt"])};
}

TableFilterData TableFilterData::Parse(const CompositeParam& param)
{
    TableFilterData filter{.variants = ReadNames(param, paramVariants),
                           .subVariants = ReadNames(param, paramSubVariants)};
    // The game mode comes in a list of its own, of which only the first item is read.
    if (param.ContainsComp(paramGameModeType))
        filter.gameModeType = param.GetComp(paramGameModeType).GetString(0);
    return filter;
}

}
