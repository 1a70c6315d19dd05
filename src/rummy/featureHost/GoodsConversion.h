#pragma once

#include "common/goods/IMSGoodsList.h"
#include "features/framework/goods/TollgroveGoodsList.h"

namespace rummy {

// Returns a feature's goods as the game shows and credits them. Goods that only the feature itself knows,
// such as the bags of the board game, are left out.
IMSGoodsList GetImsGoodsFromTollgrove(const features::TollgroveGoodsList& goods);

}
