#pragma once

#include "cardGames/cards/CardsList.h"

#include <optional>
#include <span>

namespace cardGames {

// Further sort orders of a list of cards, and questions about it. "Lowest" and "highest" compare by rank, and
// then by suit. Where no card fits, a question returns no card.
struct CardsListTools {
    // The hash does not depend on the order of the cards.
    static std::int32_t GetHashCode(const CardsList& cards);

    static void Intersect(CardsList& cards, const CardsList& other);
    static void MoveCardToBeginning(CardsList& cards, Card card);

    static void Shuffle(CardsList& cards);
    static void SortHighToLowRankFirst(CardsList& cards);
    static void SortHighToLowRankFirstSpadesFirst(CardsList& cards);
    static void
    SortLowToHighSuitFirst(CardsList& cards); // the ranks rise within a suit; the suits still fall

    static CardsList CardsBySuits(const CardsList& cards, std::span<const Card::SuitType> suits);
    static bool HasRank(const CardsList& cards, Card::RankType rank);
    static Card GetCard(const CardsList& cards, Card::RankType rank, Card::SuitType suit);
    static int CountGreaterThan(const CardsList& cards, Card::RankType rank);
    static int CountLowerThan(const CardsList& cards, Card::RankType rank);
    static int HonorsCount(const CardsList& cards) { return CountGreaterThan(cards, Card::Ten); }

    static Card GetWeakest(const CardsList& cards);
    static Card GetSecondWeakestCard(const CardsList& cards); // the only card, when there is one
    static Card GetMediumCard(const CardsList& cards);        // the one nearest to an Eight
    static Card GetWeakestAboveRank(const CardsList& cards, Card::RankType rank);
    static Card GetStrongestBelowRank(const CardsList& cards, Card::RankType rank);
    static Card GetStrongestBelowOrEqualRank(const CardsList& cards, Card::RankType rank);
    // Returns the highest card below the rank that is not a King or an Ace, or in a deck with jokers not a
    // joker.
    static Card GetStrongestBelowRankBelowSecondHighest(const CardsList& cards, Card::RankType rank,
                                                        bool deckHasJokers);
    static std::optional<CardsList> GetAllCardsAboveRank(const CardsList& cards,
                                                         Card::RankType rank); // highest first
};

}
