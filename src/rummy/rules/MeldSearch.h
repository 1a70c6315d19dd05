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
    int missingPoints = 0;       // melds worth this much in Rummy 51 come before all others, if there are any

    // Considers every combination of candidates that the hand has the cards for. Of equally good ones it
    // takes the first in candidate order. A hand has at most 15 different cards.
    Choice Choose(const CardsList& hand, const std::vector<Meld>& candidates) const;
};

}
