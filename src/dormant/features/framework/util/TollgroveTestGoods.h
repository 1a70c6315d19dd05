/*
 * Describes a good by type, id and quantity, without needing the classes of the goods. The
 * factories fill in the type strings, and the Create functions turn such descriptions into real
 * goods lists, either one for all or one for each.
 */
#pragma once

#include "features/framework/goods/TollgroveGoodsList.h"

namespace features::framework {

// A good as testers write it.
struct TollgroveTestGoods {
    // The key by which GoodsRegistry makes the good.
    std::string goodsType;
    // Stays 0 for types without an id; a pack keeps its maximum rarity here.
    int goodsId = 0;
    int goodsQuantity = 0;

    static TollgroveTestGoods Coins(int amount) { return {"C", 0, amount}; }
    static TollgroveTestGoods Gems(int amount) { return {"G", 0, amount}; }
    static TollgroveTestGoods Picker(int amount) { return {"PR", 0, amount}; }
    static TollgroveTestGoods MonopolyRolls(int amount) { return {"MR", 0, amount}; }
    // The arguments swap places: the amount comes first here, but last in the struct.
    static TollgroveTestGoods Pack(int amount, int maxRarity) { return {"K", maxRarity, amount}; }
    static TollgroveTestGoods Voucher(int amount) { return {"V", 0, amount}; }
    static TollgroveTestGoods FakeGood(int id, int amount) { return {"BF", id, amount}; }

    // An unknown type is left out.
    static TollgroveGoodsList CreateGoodsFromTestGoodsList(std::span<const TollgroveTestGoods> goods);
    // Returns one list for each good, in the same order.
    static std::vector<TollgroveGoodsList>
    CreateGoodsListFromTestGoodsList(std::span<const TollgroveTestGoods> goods);
    static TollgroveGoodsList GetGoodsListTest1();
};

// Returns the object that holds what testers create.
Ref<SceneObject> TestingParent();

}
