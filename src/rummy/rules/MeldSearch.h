#pragma once

#include "rummy/rules/GameType.h"
#include "rummy/rules/Meld.h"

namespace rummy {

// Chooses the melds of a hand that leave the least deadwood.
struct MeldSearch {
    struct Choice {
        std::vector<Meld> melds;
        int deadwood;
    };

    GameType game;               // says what a leftover card counts
    bool isDiscarding = false;   // the highest leftover card will be discarded, and costs nothing
    bool anyJokerWillDo = false; // a meld takes whichever joker of the hand is free

    // Tries every combination of candidates that the hand has the cards for. Of equally good ones it takes
    // the first in candidate order.
    Choice Choose(const CardsList& hand, const std::vector<Meld>& candidates) const;
};

}
