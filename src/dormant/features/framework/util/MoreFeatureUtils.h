#pragma once

#include "features/framework/goods/TollgroveGoodsList.h"

namespace features::framework {

struct MoreFeatureUtils {
    // Indexes of a list without an end: after the last one comes the first.
    static int IncreaseLoopingIndex(int index, int count, int amount) { return (index + amount) % count; }
    static int DecreaseLoopingIndex(int index, int count, int amount)
    {
        return ((index - amount) % count + count) % count;
    }
    // Returns the world position of a corner, an edge or the middle of an object: (1, 1) is the upper right
    // corner, and (0, -1) the middle of the lower edge.
    static Vector3 GetBoundsPosition(const SceneObject& object, Vector2 edge);
    static Ref<SceneObject> TestingParent(); // holds what testers create
};

// A good as testers write it.
struct TollgroveTestGoods {
    std::string goodsType;
    int goodsId = 0;
    int goodsQuantity = 0;

    static TollgroveTestGoods Coins(int amount) { return {"C", 0, amount}; }
    static TollgroveTestGoods Gems(int amount) { return {"G", 0, amount}; }
    static TollgroveTestGoods Picker(int amount) { return {"PR", 0, amount}; }
    static TollgroveTestGoods MonopolyRolls(int amount) { return {"MR", 0, amount}; }
    static TollgroveTestGoods Pack(int amount, int maxRarity) { return {"K", maxRarity, amount}; }
    static TollgroveTestGoods Voucher(int amount) { return {"V", 0, amount}; }
    static TollgroveTestGoods FakeGood(int id, int amount) { return {"BF", id, amount}; }

    // An unknown type is left out.
    static TollgroveGoodsList CreateGoods(std::span<const TollgroveTestGoods> goods);
    static std::vector<TollgroveGoodsList> CreateGoodsLists(std::span<const TollgroveTestGoods> goods);
    static TollgroveGoodsList SampleGoods();
};

}
