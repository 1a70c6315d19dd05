#pragma once

#include "rummy/rules/Meld.h"

namespace rummy {

// One way to lay out a hand: its melds, the cards in no meld, and the card to throw.
class HandState {
public:
    HandState(std::vector<Meld> melds, std::vector<int> meldsIdx, CardsList leftovers, Card discardCard);

    bool CanDiscard() const { return !DiscardCard.IsNone(); }
    int NumOfMelds() const { return int(Melds.size()); }

    // The arranged hand: melds, then leftovers.
    CardsList ToCardsList() const;
    std::string ToString() const { return ToCardsList().ToString(); }
    std::string FullInfo() const; // for logs

    std::vector<Meld> Melds;
    std::vector<int> MeldsIdx; // where in the hand each meld begins
    CardsList Leftovers;       // the card to throw is among them
    Card DiscardCard;          // no card when the hand is laid out without throwing
    int Deadwood;              // the points of the leftovers without the card to throw
};

// A gin hand, which may end the round. Ten is the limit here whatever the variant; the table has its own.
class GinHand : public HandState {
public:
    using HandState::HandState;

    bool CanKnock() const { return Deadwood <= 10 && CanDiscard(); }
    bool CanGin() const { return Deadwood == 0 && CanDiscard(); }
};

}
