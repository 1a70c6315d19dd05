#pragma once

#include "rummy/rules/Meld.h"

namespace rummy {

// Finds, validates and scores the melds of Rummy 51. Two packs are in play, so a hand may hold a card twice.
class Rummy51Melds {
public:
    struct OptimumMelds {
        std::vector<Meld> myOptimumMelds;
        int myDeadwood; // at most maxDeadwoodValue
    };

    struct PlacedMeld {
        int start; // the index of its first card in the hand
        Meld meld;
    };

    static constexpr int maxDeadwoodValue = 130;

    // The cards of the best melds, and then the others by rank. The best melds win the round, for a player
    // who is discarding and so keeps one card out of them; or else they are worth the points that the player
    // still needs to open; or else they leave the least deadwood.
    static CardsList ArrangeOptimalHand(const CardsList& hand, bool isDiscarding, int missingPoints = 0);
    // The melds that leave the least deadwood in a hand.
    static OptimumMelds GetOptimumMelds(const CardsList& hand, bool runOverSets = false);
    // Every meld the hand can form, longest first.
    static std::vector<Meld> GetAllMeldsInHand(const CardsList& hand, bool runOverSets = false);
    // The melds that lie side by side in the hand as the player has ordered it, longest first. Where melds
    // compete for a card, those are chosen that leave at most one card and so can win the round, or else
    // those that are worth the points that the player still needs to open, or else those that leave the least
    // deadwood.
    static std::vector<PlacedMeld> FindNeighbourMelds(const CardsList& hand, int missingPoints = 0);

    // Returns whether the cards may be laid on the table in this order. For a set, this also sets the meld's
    // type.
    static bool IsMeldValid(Meld& meld);
    // Returns the meld that the cards form, or nothing. Their own order decides what a joker stands for,
    // unless they are no meld in it, read from either end.
    static std::optional<Meld> FormMeld(const CardsList& cards);
    static bool IsSet(const CardsList& cards);
    static bool IsRun(const CardsList& cards);
    static bool IsPartOfValidMeld(Card card1, Card card2);

    // Returns the card of the same suit that many ranks up or down, or no card if that is out of range. An
    // Ace lies below the Two and above the King.
    static Card GetXRanksAway(Card card, int ranks);
    // The card that a joker of a run stands for.
    static Card FindJokerValue(const CardsList& run, int jokerIndex);
    // Replaces a run's jokers with the cards that they stand for, counting from the anchor card. Returns
    // false if a rank is out of range.
    static bool ReplaceJokers(CardsList& run, Card anchorCard, int anchorIndex);

    // Returns the points that a meld counts towards the contract. Jokers count as the cards that they stand
    // for.
    static int FindMeldScore(CardsList cards, Meld::MeldType type);
    static int CalcMeldsPoints(const std::vector<Meld>& melds);
    // Returns what a card scores for the winner if the loser still holds it: its value, but 25 for a joker.
    static int GetPenalty(Card card);
};

}
