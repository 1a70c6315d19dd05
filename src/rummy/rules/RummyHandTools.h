#pragma once

#include "rummy/rules/CurrentGame.h"
#include "rummy/rules/HandState.h"

namespace rummy {

// Evaluates gin hands, for sorting, hints and layout. The server judges every move. A player who is
// discarding holds one card more than the hand size.
class RummyHandTools {
public:
    // The best arrangement of the cards, whatever their order. An Ace goes above the King only if the
    // current game lets it, too.
    static GinHand ArrangeOptimalHand(const CardsList& hand, bool isDiscarding,
                                      AceRankMeldMode aceRankMeldMode);
    // Every meld the cards can form, longest first.
    static std::vector<Meld> GetAllMeldsInHand(const CardsList& hand, AceRankMeldMode aceRankMeldMode);

    // The arrangement that the player has made: only cards side by side form melds.
    static GinHand GetOptimalMeldsInGinHand(const CardsList& orderedHand, bool isDiscarding);
    // The same, and also orders the hand for a knock: melds, leftovers, and last the card to discard.
    static GinHand SortHandForKnock(CardsList& hand);

    struct LeftOvers {
        CardsList cards; // including the card to discard
        Card discardCard;
    };
    // When every card is in a meld, the last one that is longer than three gives up its last card.
    static LeftOvers GetLeftOvers(const CardsList& hand, std::vector<Meld>& melds, std::size_t handSize,
                                  bool sortCouples);

    // Returns a card's deadwood value: 1 for an Ace (11 in Rummy 51), 10 for a court card and 15 for a joker.
    static int GetCardValue(Card card);
    static int GetCardValue(Card::RankType rank, AceRankMeldMode aceRankMeldMode);
    static int CalcDeadwoodValue(const CardsList& cards);
    static Card GetHighestValueCard(const CardsList& cards); // the last one among equals

    static void Sort(CardsList& cards, Meld::MeldType meldType, bool aceHigh);
    static Meld::MeldType GetMeldType(const CardsList& cards);
    static int IsJoker(const CardsList& cards); // the index of the first joker, or -1
};

}
