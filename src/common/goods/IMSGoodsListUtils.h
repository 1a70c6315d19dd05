#pragma once

#include "common/goods/IMSGoodsList.h"

namespace common {

class IMSGoodsListUtils {
public:
    // The goods as views show them: like entries of some kinds become one. Topical points, loot boxes,
    // crossed-out prices, factors and flags are left out.
    static IMSGoodsList MinimizeGoods(const IMSGoodsList& goodsList);
};

}
