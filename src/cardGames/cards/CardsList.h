#pragma once

#include "cardGames/cards/Card.h"

#include <optional>
#include <span>
#include <vector>

namespace cardGames {

// The ordered cards of a hand, a pile, a deck or a meld; it may hold duplicates. It extends std::vector with
// card operations, and prints as its cards' codes without separators. "Lowest" and "highest" compare by rank,
// and then by suit.
class CardsList : public std::vector<Card> {
public:
    using std::vector<Card>::vector;
    CardsList() = default;
    explicit CardsList(std::string_view codes) { SetCards(codes); }

    // Reads "5H6H7H"; the suits may be in lower case.
    void SetCards(std::string_view codes);
    // Reads one card from each text; the ranks may be in lower case.
    void SetCards(std::span<const std::string> codes);
    std::string ToString() const;

    // The hash does not depend on the order of the cards.
    std::int32_t GetHashCode() const;

    bool Contains(Card card) const { return IndexOf(card) >= 0; }
    int IndexOf(Card card) const; // of the first equal card, or -1
    bool Remove(Card card);       // the first equal card; false when there is none
    void RemoveSomeCards(const std::vector<Card>& cards);
    void Intersect(const CardsList& other);
    CardsList& operator+=(const std::vector<Card>& cards);

    void MoveCardToBeginning(Card card);
    void MoveCardToEnd(Card card);
    CardsList RemoveCardsFromEnd(int count); // the last card comes first
    CardsList RemoveCardsFromBeginning(int count);

    void SortHighToLowSuitFirst();
    void SortHighToLowRankFirst();
    void SortHighToLowRankFirstSpadesFirst();
    void SortLowToHighSuitFirst(); // the ranks rise within a suit; the suits still fall
    void Shuffle();

    CardsList CardsBySuit(Card::SuitType suit) const;
    CardsList CardsBySuits(std::span<const Card::SuitType> suits) const;
    bool HasRank(Card::RankType rank) const;
    Card GetCard(Card::RankType rank, Card::SuitType suit) const;
    int CountGreaterThan(Card::RankType rank) const;
    int CountLowerThan(Card::RankType rank) const;
    int CountSuit(Card::SuitType suit) const;
    bool HasSingleSuit(Card::SuitType suit) const { return CountSuit(suit) == int(size()); }
    int HonorsCount() const { return CountGreaterThan(Card::Ten); }

    Card GetWeakest() const;
    Card GetSecondWeakestCard() const; // the only card, when there is one
    Card GetMediumCard() const;        // the one nearest to an Eight
    Card GetWeakestAboveRank(Card::RankType rank) const;
    Card GetStrongestBelowRank(Card::RankType rank) const;
    Card GetStrongestBelowOrEqualRank(Card::RankType rank) const;
    // Returns the highest card below the rank that is not a King or an Ace, or in a deck with jokers not a
    // joker.
    Card GetStrongestBelowRankBelowSecondHighest(Card::RankType rank, bool deckHasJokers) const;
    std::optional<CardsList> GetAllCardsAboveRank(Card::RankType rank) const; // highest first
};

}
