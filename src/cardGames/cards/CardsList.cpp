/*
 * Reads, prints, searches and rearranges an ordered list of cards. Cards are compared by value, so
 * a search finds the first equal card, and removal takes one copy and keeps the order of the rest.
 * Taking cards from either end shortens this list and returns them as a new one.
 */
#include "cardGames/cards/CardsList.h"

#include "engine/core/Error.h"

#include <algorithm>
#include <tuple>

namespace cardGames {

namespace {

char UpperCase(char letter)
{
    return letter >= 'a' && letter <= 'z' ? char(letter - 'a' + 'A') : letter;
}

}

void CardsList::SetCards(std::string_view codes)
{
    // An odd length throws before the list is cleared, so the old cards survive. A bad code
    // further on leaves the cards read before it.
    if (codes.size() % 2 != 0)
        throw Error("The cards' codes do not come in pairs of letters");
    clear();
    reserve(codes.size() / 2);
    for (std::size_t i = 0; i < codes.size(); i += 2) {
        // Only the suit is raised to upper case: "5h" is read as "5H", but a rank in lower case
        // makes Card throw.
        const char code[] = {codes[i], UpperCase(codes[i + 1])};
        emplace_back(std::string_view(code, 2));
    }
}

void CardsList::SetCards(std::span<const std::string> codes)
{
    clear();
    for (std::string code : codes) {
        if (code.size() != 2)
            throw Error("A card's code has two letters");
        code[0] = UpperCase(code[0]);
        emplace_back(code);
    }
}

std::string CardsList::ToString() const
{
    std::string text;
    for (const Card card : *this)
        text += card.ToString();
    return text;
}

int CardsList::IndexOf(Card card) const
{
    const auto found = std::find(begin(), end(), card);
    return found == end() ? -1 : int(found - begin());
}

bool CardsList::Remove(Card card)
{
    const auto found = std::find(begin(), end(), card);
    if (found == end())
        return false;
    erase(found);
    return true;
}

void CardsList::RemoveSomeCards(const std::vector<Card>& cards)
{
    // Each entry removes one copy at most: taking 5H from 5H 5H leaves one, and absent cards are
    // skipped.
    for (const Card card : cards)
        Remove(card);
}

CardsList& CardsList::operator+=(const std::vector<Card>& cards)
{
    insert(end(), cards.begin(), cards.end());
    return *this;
}

void CardsList::MoveCardToEnd(Card card)
{
    if (Remove(card))
        push_back(card);
}

CardsList CardsList::RemoveCardsFromEnd(int count)
{
    // The clamp makes a negative count take nothing and an excessive one take everything. Taking 2
    // from 5H 6H 7H returns 7H 6H and leaves 5H.
    const auto first = end() - std::clamp(count, 0, int(size()));
    CardsList taken(first, end());
    std::reverse(taken.begin(), taken.end());
    erase(first, end());
    return taken;
}

CardsList CardsList::RemoveCardsFromBeginning(int count)
{
    const auto last = begin() + std::clamp(count, 0, int(size()));
    CardsList taken(begin(), last);
    erase(begin(), last);
    return taken;
}

void CardsList::SortHighToLowSuitFirst()
{
    std::sort(begin(), end(),
              [](Card a, Card b) { return std::tie(a.suit, a.rank) > std::tie(b.suit, b.rank); });
}

CardsList CardsList::CardsBySuit(Card::SuitType suit) const
{
    CardsList found;
    std::copy_if(begin(), end(), std::back_inserter(found), [=](Card card) { return card.suit == suit; });
    return found;
}

int CardsList::CountSuit(Card::SuitType suit) const
{
    return int(CardsBySuit(suit).size());
}

}
