#pragma once

#include "common/goods/IMSGoodsList.h"

namespace cardGames {

// The extension point for features that keep a stock of some kind of goods, such as packs or dice.
struct GoodsEvents {
    // Raised once for each list that the player has received, from a purchase, a bonus or a reward.
    static inline Event<const IMSGoodsList&> Received;
};

}
