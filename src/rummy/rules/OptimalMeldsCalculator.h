#pragma once

#include "rummy/rules/CurrentGame.h"
#include "rummy/rules/Meld.h"

namespace rummy {

// Finds, validates and scores the melds of Rummy 51. Two packs are in play, so a hand may hold a card twice.
class OptimalMeldsCalculator {
public:
    struct OptimumMelds {
        std::vector<Meld> myOptimumMelds;
        int myDeadwood; // at most MAX_DEADWOOD_VALUE
    };

    struct PlacedMeld {
        int start; // the index of its first card in the hand
        Meld meld;
    };

    static constexpr int MAX_DEADWOOD_VALUE = 130;

    // The melds that leave the least deadwood in a hand.
    static OptimumMelds getOptimumMelds(const CardsList& hand, bool runOverSets = false);
    // Every meld the hand can form, longest first.
    static std::vector<Meld> getAllMeldsInHand(const CardsList& hand, bool runOverSets = false);
    // The melds that lie side by side in the hand as the player has ordered it, longest first. Where melds
    // compete for a card, those that leave the least deadwood are chosen.
    static std::vector<PlacedMeld> FindNeighbourMelds(const CardsList& hand);
    static std::vector<Meld> getMeldsUnsorted(const CardsList& hand);

    static int getCardDeadwood(Card card, GameType gameType);
    static int calcDeadwood(const CardsList& cards, GameType gameType);
    static void sortGinSuitRankLowToHigh(CardsList& cards, bool acesLow);
    static void sortGinRankSuitLowToHigh(CardsList& cards, bool acesLow);

    // Returns whether the cards may be laid on the table in this order. For a set, this also sets the meld's
    // type.
    static bool isMeldValid(Meld& meld);
    static bool isSet(const CardsList& cards);
    static bool isRun(const CardsList& cards);
    static bool IsPartOfValidMeld(Card card1, Card card2);

    // Returns the card of the same suit that many ranks up or down, or no card if that is out of range.
    static Card getXRanksAway(Card card, int ranks, AceRankMeldMode acesRank = AceRankMeldMode::AceBoth,
                              bool addNextToAce = true);
    // The card that a joker of a run stands for.
    static Card FindJokerValue(const CardsList& run, int jokerIndex);
    // Replaces a run's jokers with the cards that they stand for, counting from the anchor card. Returns
    // false if a rank is out of range.
    static bool replaceJokers(CardsList& run, Card anchorCard, int anchorIndex);

    // Returns the points that a meld counts towards the contract. Jokers count as the cards that they stand
    // for.
    static int FindMeldScore(CardsList cards, Meld::MeldType type);
    static int calcMeldsPoints(const std::vector<Meld>& melds);
};

}
