#pragma once

#include "common/goods/IMSGoodsList.h"

namespace common {

// An offer: what it gives, and for how much.
struct IMSPODynamicContent {
    std::shared_ptr<IMSGoodsList> m_imsGoodsList;
    float m_cost = 0;
    float m_percentageMore = 0;                    // than usual
    std::shared_ptr<IMSGoodsList> m_goodsCostList; // of an exchange
    float m_crossedCost = -1;                      // the former price; -1 when there is none
    float m_PercentOff = -1;                       // -1 when there is none
};

}
