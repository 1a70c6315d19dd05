#pragma once

#include "cardGames/models/RoundData.h"
#include "rummy/rules/Meld.h"

namespace rummy {

// How one player ended a round.
struct PlayerRoundData {
    int32_t roundScore = 0;
    std::vector<Meld> playerRoundMelds;
    bool isGin = false;
    bool isKnocked = false;
};

struct RummyRoundResults : RoundResults {};

// The hand that an opponent shows at the end of a round.
struct OpponentHandWrapper {
    CardsList leftovers;
    std::vector<Meld> melds;
    int32_t opponentPosition = 0;
};

}
