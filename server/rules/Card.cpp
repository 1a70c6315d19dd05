/*
 * Turns two-letter card text into Card values and back, and removes or counts cards in lists. Both
 * directions use the same letter strings, in which the index of a letter gives the stored number,
 * so reordering them would change ranks and suits.
 */
#include "server/rules/Card.h"

#include <algorithm>

namespace server {

namespace {

constexpr std::string_view rankLetters = "A234567890JQK";
constexpr std::string_view suitLetters = "CDHS";
constexpr std::string_view jokerLetters = "*$";

std::optional<Card> ParseCard(char first, char second)
{
    if (const size_t joker = jokerLetters.find(first); joker != jokerLetters.npos && second == 'J')
        return Card{0, int8_t(joker)};
    // In "0H" the 0 has index 9, which gives rank 10, and the H gives suit 2.
    const size_t rank = rankLetters.find(first);
    const size_t suit = suitLetters.find(second);
    if (rank == rankLetters.npos || suit == suitLetters.npos)
        return std::nullopt;
    return Card{int8_t(rank + 1), int8_t(suit)};
}

}

std::optional<Cards> ParseCards(std::string_view text)
{
    Cards cards;
    for (; text.size() >= 2; text.remove_prefix(2)) {
        const auto card = ParseCard(text[0], text[1]);
        if (!card)
            return std::nullopt;
        cards.push_back(*card);
    }
    // A single letter left over makes the whole list invalid, while empty text is a valid empty
    // list.
    return text.empty() ? std::optional(cards) : std::nullopt;
}

std::string ToText(Card card)
{
    if (card.IsJoker())
        return {jokerLetters[size_t(card.suit)], 'J'};
    return {rankLetters[size_t(card.rank - 1)], suitLetters[size_t(card.suit)]};
}

std::string ToText(const Cards& cards)
{
    std::string text;
    for (const Card card : cards)
        text += ToText(card);
    return text;
}

std::optional<Cards> Without(Cards cards, const Cards& taken)
{
    for (const Card card : taken) {
        // Erases one copy per taken card, so a card named twice must be there twice.
        const auto found = std::ranges::find(cards, card);
        if (found == cards.end())
            return std::nullopt;
        cards.erase(found);
    }
    return cards;
}

int CountJokers(const Cards& cards)
{
    return int(std::ranges::count_if(cards, &Card::IsJoker));
}

}
