#pragma once

#include "rummy/rules/Meld.h"

namespace rummy {

// Questions about a hand and its melds.
struct HandTools {
    struct LeftOvers {
        CardsList cards;
        Card discard; // no card if the hand has none to spare
    };
    // Returns the cards that are in no meld, without the dearest one if the hand holds a card to spare.
    // Throws an ArgumentError if it holds more or less than that.
    static LeftOvers GetLeftOvers(const CardsList& hand, const std::vector<Meld>& melds, int handSize);
    // Returns the first one among equals in gin, or no card if there are none.
    static Card GetHighestValueCard(const CardsList& cards);

    // Returns whether the Ace at this place of a meld counts high: in a set, and after a King.
    static bool IsAceHigh(const Meld& meld, int index);
    static int IndexOfJoker(const CardsList& cards); // -1 if there is none
    static void Sort(CardsList& cards, Meld::MeldType type, bool aceHigh);
};

}
