#pragma once

#include "engine/core/Enum.h"

#include <cstdint>
#include <string>
#include <vector>

namespace kits {

enum class GameEnum { Slots3, Slots5, BlackJack, Roulette };
ENUM_NAMES(GameEnum, Slots3, Slots5, BlackJack, Roulette)

// The records of a slot machine.
struct SlotStructureClass {
    // The answers of the service. Reading one throws an Error if the machine could not show it.
    struct InitThreeReelsSlotClass {
        static InitThreeReelsSlotClass Read(const Json& answer);

        int64_t balance = 0;
        std::vector<int> bets; // the lowest comes first, and there is at least one
        int selectedBet = 0;   // an index into them
        int freeGamesLeft = 0; // of an earlier visit, at the selected bet; not every server tells it
    };
    struct SpinThreeReelsSlotClass {
        static SpinThreeReelsSlotClass Read(const Json& answer);

        int64_t balance = 0; // after the spin
        int payout = 0;
        std::vector<std::string> symbols{}; // three for each reel, from top to bottom
        std::vector<int> linePoints{};
        int freeGamesLeft = 0;
        int freeGames = 0; // all games of this series
    };

    // What one reel shows after a spin: the top, the middle and the bottom symbol.
    struct RealValueClass {
        std::vector<std::string> reelValues;
    };
    // The items of a pay line: 0, 1 or 2 on each reel.
    struct WinLineElements {
        static const engine::MemberLists& Members();
        std::vector<int> itemIndex;
    };
};

}
