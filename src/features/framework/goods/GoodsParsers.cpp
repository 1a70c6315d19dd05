/*
 * Turns the goods of JSON replies and game server messages into goods lists. Both parsers take an
 * entry's type code and pass it to ParseGoods, which asks the registry for a new good, lets that
 * good read its own fields and hands it to Take. Kinds must be registered before the first parse,
 * because a code without a maker yields no good.
 */
#include "features/framework/goods/GoodsParsers.h"

#include "engine/data/Collections.h"

namespace features::framework {

namespace {

constexpr std::string_view flagMgap = "BM";
constexpr std::string_view flagAdhocPurchasingMission = "BC";

// Goods that are neither stacked nor kept once are appended even beside an equal one: coins of 100
// and 50 stay two entries.
void Take(const GoodPointer& good, TollgroveGoodsList& list)
{
    const auto entry = good->EntryIntoList();
    const auto isEqual = [&](const GoodPointer& existing) { return existing->Equals(*good); };
    if (entry != TollgroveGood::Entry::KeptOnce || std::ranges::none_of(list.goods, isEqual))
        list.AddGood(good, entry == TollgroveGood::Entry::Stacked);
}

// Reads one good with the operation of its kind.
template <class Source>
void ParseGoods(const std::string& typeCode, const Source& source,
                void (TollgroveGood::*parse)(const Source&), TollgroveGoodsList& list)
{
    if (const GoodPointer good = GoodsRegistry::Make(typeCode)) {
        (good.get()->*parse)(source);
        Take(good, list);
    }
    // The flags are set outside the branch above, so a code without a registered kind still
    // counts. Once set, a flag stays set for the whole list.
    list.mgap |= typeCode == flagMgap;
    list.purchaseMission |= typeCode == flagAdhocPurchasingMission;
}

}

std::map<std::string_view, GoodPointer (*)()>& GoodsRegistry::Makers()
{
    // A local static is built on first use, so kinds can register during the static initialization
    // of other source files, whatever its order.
    static std::map<std::string_view, GoodPointer (*)()> makers;
    return makers;
}

GoodPointer GoodsRegistry::Make(std::string_view typeCode)
{
    const auto make = engine::data::GetOrDefault(Makers(), typeCode);
    return make ? make() : nullptr;
}

TollgroveGoodsList TollgroveGoodsJsonParser::ParseGoodsList(const Json& goodsJsonArray)
{
    if (!goodsJsonArray.IsArray())
        throw Error("goods that are no list");
    TollgroveGoodsList list;
    for (const Json& good : goodsJsonArray)
        if (good.IsObject())
            ParseGoods(good.Need<std::string>("gTe"), good, &TollgroveGood::ParseFromJson, list);
    return list;
}

std::vector<TollgroveGoodsList> TollgroveGoodsJsonParser::ParseMultipleGoodsLists(const Json& json)
{
    std::vector<TollgroveGoodsList> lists;
    // Entries that are not arrays are left out, so positions can shift: a list, a null and a list
    // give two results.
    for (const Json& goods : json)
        if (goods.IsArray())
            lists.push_back(ParseGoodsList(goods));
    return lists;
}

TollgroveGoodsList TollgroveGoodsParamsParser::ParseGoodsList(const CompositeParam& param)
{
    TollgroveGoodsList list;
    for (const CompositeParam* good : param.Rows())
        ParseGoods(good->GetString(TollgroveGood::paramType), *good, &TollgroveGood::ParseFromParam, list);
    return list;
}

std::vector<TollgroveGoodsList>
TollgroveGoodsParamsParser::ParseMultipleGoodsLists(const CompositeParam& param)
{
    std::vector<TollgroveGoodsList> lists;
    if (!param.IsEmptyComp())
        for (const Param& item : param.params)
            if (const CompositeParam* goods = item.AsComp())
                lists.push_back(ParseGoodsList(*goods));
    return lists;
}

}
