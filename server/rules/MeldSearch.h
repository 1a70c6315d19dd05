#pragma once

#include "server/rules/Melds.h"

#include <array>
#include <bit>
#include <span>

namespace server {

// Lists every way to split a hand of at most 16 cards into melds and a rest. The caller decides which is
// best:
//
//     MeldSearch search(hand, Aces::Low);
//     search.ForEachSplit([&](MeldSearch::Melds melds, MeldSearch::Selection rest) { ... });
class MeldSearch {
public:
    using Selection = unsigned; // one bit for each position in the hand

    struct Meld {
        Selection cards = 0;
        size_t size = 0;
        std::array<uint8_t, longestRun> positions{}; // in the order in which the cards are laid

        Meld With(int position) const;
    };
    using Melds = std::span<const Meld* const>;

    MeldSearch(const Cards& hand, Aces aces);

    // Starts with the split that has no melds. Long melds come before their parts.
    void ForEachSplit(auto visit) const
    {
        Chosen chosen;
        Visit(0, (1u << m_hand.size()) - 1, chosen, 0, visit);
    }

    void ForEachCard(Selection selection, auto visit) const
    {
        for (; selection; selection &= selection - 1)
            visit(m_hand[size_t(std::countr_zero(selection))], Selection(1) << std::countr_zero(selection));
    }
    Cards CardsOf(Selection selection) const;
    Cards CardsOf(const Meld& meld) const;
    std::vector<Cards> CardsOf(Melds melds) const;

private:
    using Chosen = std::array<const Meld*, 5>;

    void Visit(size_t first, Selection rest, Chosen& chosen, size_t count, auto& visit) const
    {
        visit(Melds(chosen.data(), count), rest);
        for (size_t i = first; i < m_melds.size() && std::popcount(rest) >= int(smallestMeld); ++i) {
            if (m_melds[i].cards & ~rest)
                continue;
            chosen[count] = &m_melds[i];
            Visit(i + 1, rest & ~m_melds[i].cards, chosen, count + 1, visit);
        }
    }

    void GrowRun(const Meld& run, int suit, int nextRank);
    void GrowSet(const Meld& set, Selection naturals, Selection jokers);

    Cards m_hand;
    int m_highestRank;
    Selection m_jokers = 0;
    std::array<Selection, Card::king + 1> m_ofRank{};
    std::array<Selection, Card::suits> m_ofSuit{};
    std::vector<Meld> m_melds;
};

}
