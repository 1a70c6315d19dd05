#pragma once

#include "rummy/rules/Meld.h"

namespace rummy {

// One arrangement of a gin hand: its melds, the cards that are left over, and the card to discard.
class GinHand {
public:
    GinHand(std::vector<Meld> melds, std::vector<int> meldsIdx, CardsList leftovers, Card discardCard);

    bool CanDiscard() const { return !discardCard.IsNone(); }
    // Returns whether the hand may end the round. A limit of 0 asks for gin.
    bool CanKnock(int limit) const { return deadwood <= limit && CanDiscard(); }

    // The arranged hand: melds, then leftovers.
    CardsList ToCardsList() const;
    std::string ToString() const { return ToCardsList().ToString(); }
    std::string FullInfo() const; // for logs

    std::vector<Meld> melds;
    std::vector<int> meldsIdx; // where in the hand each meld begins
    CardsList leftovers;       // including the card to discard
    Card discardCard;          // no card if the hand is arranged without a discard
    int deadwood;              // of the leftovers, without the card to discard
};

}
