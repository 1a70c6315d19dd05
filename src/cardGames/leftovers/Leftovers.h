#pragma once

#include "common/goods/IMSGoodsList.h"

#include <string>

namespace cardGames {

// Prizes that the player has won in a feature and not collected before its season ended. The server keeps
// them until the client claims them.
struct Leftover {
    int id = 0;
    std::string feature; // as the server calls it: "albums"
    GoodsPointer goods;
};

struct Leftovers {
    std::vector<Leftover> entries{};
    double secondsToNextEnd = 0; // of a season that runs now; 0 if none runs
};

}
