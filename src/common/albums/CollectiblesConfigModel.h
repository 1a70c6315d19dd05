#pragma once

#include <cstdint>
#include <vector>

namespace common {

// The older form of the albums' lobby configuration, which lists its tables by id.
struct CollectiblesConfigModel {
    int64_t minBet = 0;
    int64_t maxBet = 0;
    std::vector<int32_t> tableList;
    std::vector<int32_t> maxRarity{};
    float chanceToWin = 0;
};

}
