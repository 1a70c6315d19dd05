#pragma once

#include "rummy/rules/GinHand.h"

namespace rummy {

// Finds the melds of gin hands, for sorting, hints and layout. The server judges every move. A player who is
// discarding holds one card more than the hand size.
class GinMelds {
public:
    // The arrangement that leaves the least deadwood, whatever the order of the cards.
    static GinHand ArrangeOptimalHand(const CardsList& hand, bool isDiscarding);
    // Every meld the cards can form, longest first.
    static std::vector<Meld> GetAllMeldsInHand(const CardsList& hand);

    // The arrangement that the player has made: only cards side by side form melds.
    static GinHand GetMeldsInOrderedHand(const CardsList& orderedHand, bool isDiscarding);
    // The same, and also orders the hand for a knock: melds, leftovers, and last the card to discard.
    static GinHand SortHandForKnock(CardsList& hand);

    struct LeftOvers {
        CardsList cards; // including the card to discard
        Card discardCard;
    };
    // When every card is in a meld, the last one that is longer than three gives up its last card.
    static LeftOvers GetLeftOvers(const CardsList& hand, std::vector<Meld>& melds, std::size_t handSize,
                                  bool sortCouples);
};

}
