#pragma once

#include "cardGames/cards/Card.h"

#include <span>
#include <vector>

namespace cardGames {

// The ordered cards of a hand, a pile, a deck or a meld; it may hold duplicates. It extends std::vector with
// card operations, and prints as its cards' codes without separators.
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

    bool Contains(Card card) const { return IndexOf(card) >= 0; }
    int IndexOf(Card card) const; // of the first equal card, or -1
    bool Remove(Card card);       // the first equal card; false when there is none
    void RemoveSomeCards(const std::vector<Card>& cards);
    CardsList& operator+=(const std::vector<Card>& cards);

    void MoveCardToEnd(Card card);
    CardsList RemoveCardsFromEnd(int count); // the last card comes first
    CardsList RemoveCardsFromBeginning(int count);

    void SortHighToLowSuitFirst();

    CardsList CardsBySuit(Card::SuitType suit) const;
    int CountSuit(Card::SuitType suit) const;
    bool HasSingleSuit(Card::SuitType suit) const { return CountSuit(suit) == int(size()); }
};

}
