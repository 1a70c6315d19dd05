#pragma once

#include "common/goods/IMSGoodsList.h"

namespace common {

// An offer: what it gives, and for how much.
struct IMSPODynamicContent {
    std::shared_ptr<IMSGoodsList> imsGoodsList = std::make_shared<IMSGoodsList>();
    float cost = 0;
    float percentageMore = 0;                    // than usual
    std::shared_ptr<IMSGoodsList> goodsCostList; // of an exchange
    float crossedCost = -1;                      // the former price; -1 when there is none
    float percentOff = -1;                       // -1 when there is none
};

}
