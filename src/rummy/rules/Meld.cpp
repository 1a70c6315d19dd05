/*
 * Implements melds as card lists with a type and a minimum size. Equality ignores the order of the
 * cards, while the list itself keeps the order in which they lie.
 */
#include "rummy/rules/Meld.h"

#include "engine/core/Console.h"
#include "engine/core/Error.h"

#include <algorithm>

namespace rummy {

Meld::Meld(CardsList cards, MeldType type) : CardsList(std::move(cards)), type(type)
{
    if (size() < minMatchedSize)
        throw Error("cannot create meld with less than 3 cards");
}

// Compares the suits of the first two natural cards: 5H, joker, 7H is a run, and 5H, 5S, joker a
// set. One natural card with two jokers counts as a set.
Meld::MeldType Meld::GetMeldType(const CardsList& cards)
{
    CardsList naturals = cards;
    std::erase_if(naturals, [](Card card) { return card.IsJoker(); });
    return naturals.size() > 1 && naturals[0].suit == naturals[1].suit ? RUN : SET;
}

bool Meld::operator==(const Meld& other) const
{
    return type == other.type && std::is_permutation(begin(), end(), other.begin(), other.end());
}

bool Meld::operator==(const CardsList& cards) const
{
    engine::console::Warn("Meld was compared for equality check with non-meld Cards list");
    return std::is_permutation(begin(), end(), cards.begin(), cards.end());
}

bool Meld::OverlappingWith(const CardsList& other) const
{
    return std::any_of(begin(), end(), [&](Card card) { return other.Contains(card); });
}

// Meant for a meld with exactly one joker. With both, the twin would hold the big one twice. The
// twin starts without ids, as only cards and type are copied.
Meld Meld::InterchangeJoker() const
{
    constexpr Card small(Card::Joker, Card::JokerSmall), big(Card::Joker, Card::JokerBig);
    Meld twin(*this, type);
    if (Contains(small))
        std::replace(twin.begin(), twin.end(), small, big);
    else
        std::replace(twin.begin(), twin.end(), big, small);
    return twin;
}

std::string Meld::MeldInfo() const
{
    return std::to_string(size()) + (type == RUN ? " RUN " : " SET ") + ToString();
}

}
