/*
 * Decides whether cards form a set or a run, and whether a meld can grow at one end. A set ignores
 * order, whereas a run is read from left to right and its jokers take their rank from their place.
 * Extended builds the longer meld and tests it again as the same kind.
 */
#include "server/rules/Melds.h"

#include <algorithm>

namespace server {

bool IsSet(const Cards& cards)
{
    if (cards.size() < smallestMeld || cards.size() > largestSet)
        return false;
    int rank = 0;
    unsigned suits = 0;
    for (const Card card : cards) {
        if (card.IsJoker())
            continue;
        // A rank of 0 means that no natural card has been seen yet. The bits in suits refuse a
        // second card of the same suit.
        if ((rank && card.rank != rank) || suits & 1u << card.suit)
            return false;
        rank = card.rank;
        suits |= 1u << card.suit;
    }
    return true;
}

std::optional<int> StartOfRun(const Cards& cards, Aces aces)
{
    const int size = int(cards.size());
    if (cards.size() < smallestMeld || cards.size() > longestRun || size - CountJokers(cards) < 2)
        return std::nullopt;
    const auto anchor = std::ranges::find_if_not(cards, &Card::IsJoker);
    // The first natural card fixes the start: in joker, 6H, 7H it has index 1, so the run starts
    // at 5. The check above ensures that there is one.
    const int start = anchor->rank - int(anchor - cards.begin());
    // Q-K-A starts at 12 and ends at 14, which passes only with LowOrHigh.
    if (start < Card::ace || start + size - 1 > Card::king + (aces == Aces::LowOrHigh))
        return std::nullopt;
    int rank = start;
    for (const Card card : cards) {
        if (!card.IsJoker() &&
            (card.suit != anchor->suit || card.rank != (rank > Card::king ? Card::ace : rank)))
            return std::nullopt;
        ++rank;
    }
    return start;
}

bool IsMeld(const Cards& cards, Aces aces)
{
    return IsSet(cards) || StartOfRun(cards, aces);
}

std::optional<Cards> Extended(const Cards& meld, const Cards& cards, Side side, Aces aces)
{
    const bool isSet = IsSet(meld);
    if (cards.empty() || (side == Side::Left && isSet))
        return std::nullopt;
    Cards extended = meld;
    extended.insert(side == Side::Left ? extended.begin() : extended.end(), cards.begin(), cards.end());
    // One card with both jokers is a set, but with another card it could be read as a run.
    const bool isSameKind = isSet ? IsSet(extended) : StartOfRun(extended, aces).has_value();
    return isSameKind ? std::optional(std::move(extended)) : std::nullopt;
}

}
