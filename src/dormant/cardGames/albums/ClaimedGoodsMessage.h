#pragma once

#include "common/comm/Codec.h"
#include "common/goods/IMSGoodsList.h"

namespace cardGames {

// A claimed prize of an album, as a game server could send it. This game asks the albums' service.
struct ClaimedGoodsMessage {
    static ClaimedGoodsMessage ParseClaimGoodsCommand(const MMessage& message);

    int status = 0;
    int kind = 0;         // tells how many ids name the prize
    std::vector<int> ids; // two for kind 3, one for kind 2
    IMSGoodsList goods;
    int64_t balance = 0;
};

}
