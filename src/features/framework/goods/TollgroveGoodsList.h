#pragma once

#include "features/framework/goods/TollgroveGood.h"

#include <vector>

namespace features::framework {

// The goods of one reward, prize or price, in the order of their arrival. Copies share the goods themselves.
struct TollgroveGoodsList {
    std::vector<GoodPointer> goods;
    bool mgap = false;            // a mini game follows the purchase
    bool purchaseMission = false; // the purchase counts for the purchase mission

    bool IsEmpty() const { return goods.empty(); }
    // The answer to a claim may leave out its goods. They are those that were promised.
    const TollgroveGoodsList& OrPromised(const TollgroveGoodsList& promised) const
    {
        return IsEmpty() ? promised : *this;
    }
    std::string ToString() const;

    // With `stack`, the quantity is added to that of the first equal good, if there is one.
    void AddGood(const GoodPointer& good, bool stack = false);
    void AccumulateGoods(TollgroveGoodsList addedGoods, bool stack = false);
    void ClearGoodsOfType(std::string_view typeCode);

    // These find the goods whose class is exactly T, so GoodGem finds no GoodGemAlt.
    template <class T>
    std::vector<std::shared_ptr<T>> GetGoodsOfType() const
    {
        std::vector<std::shared_ptr<T>> found;
        for (const GoodPointer& good : goods)
            if (typeid(*good) == typeid(T))
                found.push_back(std::static_pointer_cast<T>(good));
        return found;
    }
    template <class T>
    std::shared_ptr<T> GetGood() const
    {
        const auto found = GetGoodsOfType<T>();
        return found.empty() ? nullptr : found.front();
    }
    std::vector<GoodPointer> GetGoodsOfType(std::string_view typeCode) const;
};

bool HasGoodsOtherThanCoins(const TollgroveGoodsList& goods);
// Returns the quantity of the first coins, or 0.
int64_t GetGoodsCoinsValue(const TollgroveGoodsList& goods);

}
