#pragma once

#include "rummy/rules/Meld.h"

#include <functional>

namespace rummy {

// Chooses the melds of a hand that leave the least deadwood.
struct MeldSearch {
    struct Choice {
        std::vector<Meld> melds;
        int deadwood;
    };

    std::function<int(Card)> value; // the points of a card that is left over
    bool isDiscarding = false;      // the highest leftover card will be discarded, and costs nothing
    bool anyJokerWillDo = false;    // a meld takes whichever joker of the hand is free

    // Tries every combination of candidates that the hand has the cards for. Of equally good ones it takes
    // the first in candidate order.
    Choice Choose(const CardsList& hand, const std::vector<Meld>& candidates) const;
};

}
