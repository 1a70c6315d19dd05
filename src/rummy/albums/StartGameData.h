#pragma once

namespace rummy {

// An album pack that the running match brings.
struct StartGameData {
    int maxRarity = 0;
    int packID = 0;
    int turnNumber = 0; // of the player, at which it appears
    bool cardBoom = false;
    int rarityMania = 0;
};

}
