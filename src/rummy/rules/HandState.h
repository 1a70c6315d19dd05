#pragma once

#include "rummy/rules/Meld.h"

namespace rummy {

// One arrangement of a hand: its melds, the unmelded cards, and the card to discard.
class HandState {
public:
    HandState(std::vector<Meld> melds, std::vector<int> meldsIdx, CardsList leftovers, Card discardCard);

    bool CanDiscard() const { return !discardCard.IsNone(); }
    int NumOfMelds() const { return int(melds.size()); }

    // The arranged hand: melds, then leftovers.
    CardsList ToCardsList() const;
    std::string ToString() const { return ToCardsList().ToString(); }
    std::string FullInfo() const; // for logs

    std::vector<Meld> melds;
    std::vector<int> meldsIdx; // where in the hand each meld begins
    CardsList leftovers;       // including the card to discard
    Card discardCard;          // no card if the hand is arranged without a discard
    int deadwood;              // the points of the leftovers, without the card to discard
};

// A gin hand, which may end the round. The knock limit here is always ten; the table has the variant's own.
class GinHand : public HandState {
public:
    using HandState::HandState;

    bool CanKnock() const { return deadwood <= 10 && CanDiscard(); }
    bool CanGin() const { return deadwood == 0 && CanDiscard(); }
};

}
