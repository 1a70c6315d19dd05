/*
 * Turns the short notation of testers into real goods. The type string selects the class through
 * GoodsRegistry, then id and quantity are copied, and packs and vouchers get fixed values for
 * fields that the notation lacks. The other functions build on this conversion, and TestingParent
 * offers a shared scene object.
 */
#include "dormant/features/framework/util/TollgroveTestGoods.h"

#include "engine/scene/PerRun.h"
#include "features/framework/goods/GoodKinds.h"
#include "features/framework/goods/GoodsParsers.h"

namespace features::framework {

Ref<SceneObject> TestingParent()
{
    // Created at the first call and then shared for the rest of the run.
    static engine::PerRun<Ref<SceneObject>> parent;
    if (!*parent)
        *parent = SceneObject::Make("Testing");
    return *parent;
}

TollgroveGoodsList TollgroveTestGoods::CreateGoodsFromTestGoodsList(std::span<const TollgroveTestGoods> goods)
{
    TollgroveGoodsList list;
    for (const auto& [type, id, quantity] : goods) {
        const GoodPointer good = GoodsRegistry::Make(type);
        if (!good)
            continue;
        good->id = id;
        good->quantity = quantity;
        if (auto* pack = dynamic_cast<GoodCollectiblePack*>(good.get())) {
            // The id of a pack carries its rarity: Pack(2, 5) gives quantity 2, with packId and
            // maxRarity both 5.
            pack->packId = pack->maxRarity = id;
            pack->numCardInPack = pack->maxRarityNumCards = 5;
        } else if (auto* voucher = dynamic_cast<GoodVoucher*>(good.get())) {
            voucher->entryCost = 500;
            voucher->voucherType = "C";
        }
        list.AddGood(good);
    }
    return list;
}

std::vector<TollgroveGoodsList>
TollgroveTestGoods::CreateGoodsListFromTestGoodsList(std::span<const TollgroveTestGoods> goods)
{
    std::vector<TollgroveGoodsList> lists;
    for (const TollgroveTestGoods& good : goods)
        lists.push_back(CreateGoodsFromTestGoodsList({&good, 1}));
    return lists;
}

TollgroveGoodsList TollgroveTestGoods::GetGoodsListTest1()
{
    const TollgroveTestGoods goods[] = {Coins(123'456), Gems(10), MonopolyRolls(21), Picker(12), Pack(2, 5)};
    return CreateGoodsFromTestGoodsList(goods);
}

}
