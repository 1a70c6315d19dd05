/*
 * Holds the default behaviour of a good and the operations on lists of goods. The parse methods
 * fill the ID and quantity, Equals compares the ID and type code, and AddGood relies on Equals to
 * decide whether a new good merges into an entry or becomes one.
 */
#include "features/framework/goods/TollgroveGoodsList.h"

#include "features/framework/goods/GoodKinds.h"
#include "features/framework/util/TollgroveLogger.h"

namespace features::framework {

std::string TollgroveGood::ToString() const
{
    return Format("C={0} Q={1} ID={2}", GoodName(), quantity, id);
}

bool TollgroveGood::Equals(const TollgroveGood& other) const
{
    return id == other.id && TypeCode() == other.TypeCode();
}

void TollgroveGood::ParseFromJson(const Json& good)
{
    // A good without an ID gets -1 here but 0 from a message, so the same good read from both
    // sources may not compare equal.
    id = good["id"] ? good.Need<int>("id") : -1;
    quantity = good.Need<int64_t>("quy");
}

void TollgroveGood::ParseFromParam(const CompositeParam& good)
{
    quantity = good.GetLong(paramQuantity);
    id = good.TryGetInt(paramId, 0);
}

std::string TollgroveGoodsList::ToString() const
{
    std::string text;
    for (const GoodPointer& good : goods)
        text += "{" + good->ToString() + "}\n";
    return text;
}

void TollgroveGoodsList::AddGood(const GoodPointer& good, bool stack)
{
    if (!good)
        return TollgroveLogger::Error("Cannot add null to TollgroveGoodsList");

    const auto isEqual = [&](const GoodPointer& existing) { return existing->Equals(*good); };
    // Without stacking the search is skipped, and the end iterator leads to the append below.
    const auto equal = stack ? std::ranges::find_if(goods, isEqual) : goods.end();
    // This changes the existing good in place: 5 plus 3 leaves one entry of 8. Since copies of a
    // list share their goods, they show the new quantity too.
    if (equal != goods.end())
        (*equal)->quantity += good->quantity;
    else
        goods.push_back(good);
}

// The list is taken by value so that a list can be added to itself. With a reference, appending
// would invalidate the iterators of this loop.
void TollgroveGoodsList::AccumulateGoods(TollgroveGoodsList addedGoods, bool stack)
{
    for (const GoodPointer& good : addedGoods.goods)
        AddGood(good, stack);
}

void TollgroveGoodsList::ClearGoodsOfType(std::string_view typeCode)
{
    std::erase_if(goods, [&](const GoodPointer& good) { return good->TypeCode() == typeCode; });
}

std::vector<GoodPointer> TollgroveGoodsList::GetGoodsOfType(std::string_view typeCode) const
{
    // This compares type codes, whereas the template version compares exact classes.
    std::vector<GoodPointer> found;
    std::ranges::copy_if(goods, std::back_inserter(found),
                         [&](const GoodPointer& good) { return good->TypeCode() == typeCode; });
    return found;
}

bool HasGoodsOtherThanCoins(const TollgroveGoodsList& goods)
{
    return std::ranges::any_of(
        goods.goods, [](const GoodPointer& good) { return good->TypeCode() != GoodCoins::goodsCode; });
}

int64_t GetGoodsCoinsValue(const TollgroveGoodsList& goods)
{
    // Only the first entry is read and nothing is summed: coins of 100 and 50 give 100.
    const auto coins = goods.GetGood<GoodCoins>();
    return coins ? coins->quantity : 0;
}

}
