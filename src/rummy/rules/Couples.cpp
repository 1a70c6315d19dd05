#include "rummy/rules/Couples.h"

#include "rummy/rules/CardComparers.h"

namespace rummy {

namespace {

// The leftover cards around one index, addressed relative to it.
class Neighbours {
public:
    Neighbours(CardsList& cards, int place) : m_cards(cards), m_place(place) {}

    bool Has(int index) const { return m_place + index >= 0 && m_place + index < int(m_cards.size()); }
    bool SameSuit(int a, int b) const { return At(a).suit == At(b).suit; }
    bool IsPair(int first) const { return At(first).rank == At(first + 1).rank; }
    int Gap(int from, int to) const
    {
        return GetCardSequenceOrder(At(to), false) - GetCardSequenceOrder(At(from), false);
    }
    void Swap(int left) { std::swap(At(left), At(left + 1)); }

private:
    Card& At(int index) const { return m_cards[m_place + index]; }

    CardsList& m_cards;
    int m_place;
};

// Two pairs of the same suits, with a fifth card that continues one of them.
bool SortTwoPairs(Neighbours& cards)
{
    if (!cards.Has(4) || !cards.IsPair(2) || !cards.SameSuit(0, 2) || !cards.SameSuit(1, 3))
        return false;
    if (cards.SameSuit(0, 4))
        cards.Swap(cards.Gap(0, 2) > cards.Gap(2, 4) ? 2 : 0);
    else if (cards.SameSuit(1, 4))
        cards.Swap(cards.Gap(1, 3) > cards.Gap(3, 4) ? 0 : 2);
    else
        return false;
    return true;
}

// A pair, of which the first card goes better with what follows.
bool SortPair(Neighbours& cards)
{
    if (!cards.Has(2))
        return false;
    if (cards.SameSuit(0, 2)) {
        const bool belongsToLast =
            cards.Has(-1) && cards.SameSuit(-1, 0) && cards.Gap(-1, 0) <= cards.Gap(0, 2);
        if (!belongsToLast)
            cards.Swap(0);
        return true;
    }
    if (!cards.Has(3) || !cards.IsPair(2) || !cards.SameSuit(0, 3))
        return false;
    cards.Swap(0);
    cards.Swap(2);
    return true;
}

// A card before a pair, of which the second card goes better with it. Returns the number of positions
// handled.
int SortCardBeforePair(Neighbours& cards)
{
    if (!cards.Has(2) || cards.SameSuit(0, 1) || !cards.SameSuit(0, 2) || !cards.IsPair(1))
        return 1;
    const int gap = cards.Gap(0, 2);
    const bool belongsToNext = cards.Has(3) && cards.SameSuit(2, 3) && gap >= 2 && cards.Gap(2, 3) == 1;
    if (!belongsToNext)
        cards.Swap(1);
    return gap == 1 ? 2 : 1;
}

}

void SortCouples(CardsList& leftovers)
{
    for (int place = 0; place + 1 < int(leftovers.size());) {
        Neighbours cards(leftovers, place);
        if (cards.IsPair(0) && (SortTwoPairs(cards) || SortPair(cards)))
            ++place;
        else
            place += SortCardBeforePair(cards);
    }
}

}
