#pragma once

#include "rummy/rules/CurrentGame.h"
#include "rummy/rules/HandState.h"

namespace rummy {

// Evaluates gin hands, to sort them, to hint and to lay them out. The server judges every move.
// A player who is discarding holds one card more than the hand size, and will throw it.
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
    // The same, and lays the hand out for a knock: melds, leftovers, and last the card to throw.
    static GinHand SortHandForKnock(CardsList& hand);

    struct LeftOvers {
        CardsList cards; // with the card to throw
        Card discardCard;
    };
    // When every card is in a meld, the last one that is longer than three gives up its last card.
    static LeftOvers GetLeftOvers(const CardsList& hand, std::vector<Meld>& melds, std::size_t handSize,
                                  bool sortCouples);

    // What a card costs its holder when it is left over: Ace 1, or 11 in Rummy 51; pictures 10; jokers 15.
    static int GetCardValue(Card card);
    static int GetCardValue(Card::RankType rank, AceRankMeldMode aceRankMeldMode);
    static int CalcDeadwoodValue(const CardsList& cards);
    static Card GetHighestValueCard(const CardsList& cards); // the last one among equals

    static void Sort(CardsList& cards, Meld::MeldType meldType, bool aceHigh);
    static Meld::MeldType GetMeldType(const CardsList& cards);
    static int IsJoker(const CardsList& cards); // the index of the first joker, or -1
};

}
