#pragma once

#include "rummy/rules/Cards.h"

namespace rummy {

// What the gin table tells about the player's own hand. The order of the cards is the player's, so only cards
// that stand together count as melds.
class HandHints {
public:
    // Returns the index that a drawn card takes in the fan.
    static int PlaceForDrawnCard(const CardsList& hand, Card card);
    // Whether the player could knock if the melds of the hand stood together.
    static bool WouldSortingAllowKnock(const CardsList& hand);
};

}
