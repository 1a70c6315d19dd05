/*
 * Lists the melds that a player has formed by laying cards side by side. The hand is read once for
 * rising runs, once for sets and once for falling runs, all adding to one list. Each pass walks a
 * start index to the right, finds how far a meld reaches and adds its shorter parts too, so that
 * the search can give a card to another meld. Melds may therefore overlap here.
 */
#include "rummy/rules/NeighbourMelds.h"

#include "rummy/rules/CardComparers.h"

#include <algorithm>

namespace rummy {

namespace {

// Reads the hand from left to right for runs that rise, or for runs that fall.
class RunReader {
public:
    // Keeps only a reference, so the hand must outlive the reader.
    RunReader(const CardsList& hand, bool falling) : m_hand(hand), m_falling(falling) {}

    void AddRuns(std::vector<Meld>& melds) const;

private:
    std::size_t LastOfRun(std::size_t first) const;

    static int Low(Card card) { return GetCardSequenceOrder(card, false); }
    // How many ranks are left beyond the card in the reading direction, and so how many jokers can
    // follow it. A Queen has 1 when rising and 11 when falling.
    int RoomAfter(Card card) const { return m_falling ? Low(card) - 1 : Card::King - Low(card); }
    int RoomBefore(Card card) const { return m_falling ? Card::King - Low(card) : Low(card) - 1; }
    bool IsFurther(Card card, Card from, int ranks) const;
    bool MustEnd(Card card) const;

    const CardsList& m_hand;
    bool m_falling;
};

std::size_t SkipJokers(const CardsList& hand, std::size_t index)
{
    while (index < hand.size() && hand[index].IsJoker())
        ++index;
    return index;
}

// Where to look for the next meld: jokers at the end of one may begin another.
std::size_t NextStart(const CardsList& hand, std::size_t last)
{
    // Goes back to the first joker of a closing group. After 5, 6, 7, joker, joker the next search
    // begins at index 3. A single joker or a natural card at the end is itself the next start.
    while (last > 0 && hand[last].IsJoker() && hand[last - 1].IsJoker())
        --last;
    return last;
}

void Add(std::vector<Meld>& melds, const CardsList& hand, std::size_t first, std::size_t last,
         Meld::MeldType type)
{
    melds.emplace_back(CardsList(hand.begin() + first, hand.begin() + last + 1), type);
}

void RunReader::AddRuns(std::vector<Meld>& melds) const
{
    const auto size = m_hand.size();
    for (std::size_t start = 0; start + 3 <= size;) {
        const auto natural = SkipJokers(m_hand, start);
        if (natural == size)
            return;
        // The leading jokers need ranks of their own. Before a rising Two there is room for one,
        // so with two jokers the first is skipped.
        if (RoomBefore(m_hand[natural]) < int(natural - start)) {
            ++start;
            continue;
        }

        // Two jokers after a card either bridge a gap, or form a meld with it and may begin another. At the
        // end of the hand such melds are left to the search for sets.
        const auto after = SkipJokers(m_hand, start + 1);
        if (natural == start && after == start + 3 && RoomAfter(m_hand[start]) > 0) {
            if (after == size)
                return;
            // In 5H, joker, joker, 8H the jokers bridge the gap, and the whole is read as one run
            // below. With any other card after them, the first three cards become a meld and
            // reading goes on at the first joker.
            if (!IsFurther(m_hand[after], m_hand[start], 3)) {
                Add(melds, m_hand, start, start + 2, Meld::RUN);
                if (after + 1 == size)
                    return;
                ++start;
                continue;
            }
        }

        const auto last = LastOfRun(natural);
        // Adds every stretch of three or more cards: five cards give lengths 5, 4 and 3, then 4
        // and 3, then 3.
        for (auto first = start; first + 2 <= last; ++first) {
            for (auto end = last; end >= first + 2; --end)
                Add(melds, m_hand, first, end, Meld::RUN);
        }
        // Moves on by at least one card, or the loop would not end when no run was found.
        start = std::max(start + 1, NextStart(m_hand, last));
    }
}

std::size_t RunReader::LastOfRun(std::size_t first) const
{
    auto last = first;
    while (last + 1 < m_hand.size() && (last == first || !MustEnd(m_hand[last]))) {
        const auto after = SkipJokers(m_hand, last + 1);
        const int jokers = int(after - last) - 1;
        // At the end of the hand all jokers are taken if there is any room, even one too many.
        // GinMelds later moves the surplus to the front of the run.
        if (after == m_hand.size())
            return RoomAfter(m_hand[last]) > 0 ? after - 1 : last;
        // The next card does not fit, so the run keeps only the jokers that have a rank: a rising
        // Queen with two jokers takes one.
        if (!IsFurther(m_hand[after], m_hand[last], jokers + 1))
            return last + std::min(jokers, RoomAfter(m_hand[last]));
        last = after;
    }
    return last;
}

bool RunReader::IsFurther(Card card, Card from, int ranks) const
{
    if (card.suit != from.suit)
        return false;
    return (m_falling ? Low(from) - Low(card) : Low(card) - Low(from)) == ranks;
}

bool RunReader::MustEnd(Card card) const
{
    return card.rank == (m_falling ? Card::Ace : Card::King);
}

void AddSets(std::vector<Meld>& melds, const CardsList& hand)
{
    for (std::size_t start = 0; start + 3 <= hand.size();) {
        const auto natural = SkipJokers(hand, start);
        if (natural == hand.size())
            return;

        CardsList set{hand[natural]};
        auto last = natural;
        while (last + 1 < hand.size()) {
            const Card next = hand[last + 1];
            // The same card twice cannot be in one set, so a duplicate ends it just as another
            // rank does.
            if (!next.IsJoker() && (next.rank != set[0].rank || set.Contains(next)))
                break;
            set.push_back(next);
            ++last;
        }

        const auto size = std::min(last - start + 1, Meld::maxSetSize);
        // A window of at most four cards slides over the stretch. Each window of four also yields
        // its first three and its last three cards, the only threes in it that lie side by side.
        for (auto first = start; size >= 3 && first + size <= last + 1; ++first) {
            Add(melds, hand, first, first + size - 1, Meld::SET);
            if (size == 4) {
                Add(melds, hand, first, first + 2, Meld::SET);
                Add(melds, hand, first + 1, first + 3, Meld::SET);
            }
        }
        start = std::max(start + 1, NextStart(hand, last));
    }
}

}

// The order matters because the search takes the first of equally good melds: rising runs come
// before sets, and sets before falling runs.
std::vector<Meld> GetNeighbourMelds(const CardsList& hand)
{
    std::vector<Meld> melds;
    RunReader(hand, false).AddRuns(melds);
    AddSets(melds, hand);
    RunReader(hand, true).AddRuns(melds);
    return melds;
}

}
