#pragma once

#include "features/framework/goods/TollgroveGoodsList.h"

namespace features::framework {

// Where goods stand in a list. -1 stands for none.
struct GoodsIndex {
    template <class T>
    static int IndexOfGoodType(const TollgroveGoodsList& list) // whose class is exactly T
    {
        return Find(list, [](const GoodPointer& good) { return typeid(*good) == typeid(T); });
    }
    static int IndexOfGoodType(const TollgroveGoodsList& list, std::string_view typeCode)
    {
        return Find(list, [&](const GoodPointer& good) { return good->TypeCode() == typeCode; });
    }
    static int GetIndexOfGood(const TollgroveGoodsList& list, const GoodPointer& good) // this very one
    {
        return Find(list, [&](const GoodPointer& each) { return each == good; });
    }

private:
    static int Find(const TollgroveGoodsList& list, auto isMeant)
    {
        const auto found = std::ranges::find_if(list.goods, isMeant);
        return found == list.goods.end() ? -1 : int(found - list.goods.begin());
    }
};

// Indexes of a list without an end: after the last one comes the first.
struct LoopingIndex {
    static int IncreaseLoopingIndex(int index, int count, int amount) { return (index + amount) % count; }
    static int DecreaseLoopingIndex(int index, int count, int amount)
    {
        return ((index - amount) % count + count) % count;
    }
};

}
