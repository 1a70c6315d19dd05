#pragma once

#include "common/models/IMSGoodsList.h"

namespace common::utils {

class IMSGoodsListUtils {
public:
    // The goods as views show them: like entries of some kinds become one. Topical points, loot boxes,
    // crossed-out prices, factors and flags are left out.
    static models::IMSGoodsList MinimizeGoods(const models::IMSGoodsList& goodsList);
};

}
