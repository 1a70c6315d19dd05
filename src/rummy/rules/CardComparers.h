#pragma once

#include "cardGames/cards/CardsList.h"

#include <algorithm>
#include <utility>

namespace rummy {

// Returns a card's position in a run: its rank, with the Ace below the Two unless it counts high.
constexpr int GetCardSequenceOrder(Card card, bool aceHigh)
{
    return card.rank == Card::Ace && !aceHigh ? 1 : card.rank;
}

// Orders cards for finding sets: by rank, Aces first.
struct CardSetComparer {
    bool operator()(Card a, Card b) const
    {
        return std::pair(GetCardSequenceOrder(a, false), a.suit) <
               std::pair(GetCardSequenceOrder(b, false), b.suit);
    }
};

// Orders cards for finding runs: by suit, with rising ranks.
template <bool AceHigh>
struct CardRunComparer {
    bool operator()(Card a, Card b) const
    {
        return std::pair(a.suit, GetCardSequenceOrder(a, AceHigh)) <
               std::pair(b.suit, GetCardSequenceOrder(b, AceHigh));
    }
};

using AceHighCardRunComparer = CardRunComparer<true>;
using AceLowCardRunComparer = CardRunComparer<false>;

inline void SortBySets(CardsList& cards)
{
    std::sort(cards.begin(), cards.end(), CardSetComparer());
}

inline void SortByRuns(CardsList& cards, bool aceHigh)
{
    if (aceHigh)
        std::sort(cards.begin(), cards.end(), AceHighCardRunComparer());
    else
        std::sort(cards.begin(), cards.end(), AceLowCardRunComparer());
}

}
