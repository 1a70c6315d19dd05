#include "rummy/rules/MeldSearch.h"

#include "rummy/rules/CardValue.h"

#include <algorithm>

namespace rummy {

namespace {

// A group of equal cards in the hand, with a count that changes as melds take and return them.
struct Kind {
    int left = 0;
    int points = 0;
};

class Search {
public:
    Search(const MeldSearch& rules, const CardsList& hand, const std::vector<Meld>& candidates)
        : m_isDiscarding(rules.isDiscarding),
          m_kinds(hand.size() + 1) // the last one for cards that the hand does not hold
    {
        const auto kindOf = [&](Card card) {
            const auto isSame = [&](Card other) {
                return card == other || (rules.anyJokerWillDo && card.IsJoker() && other.IsJoker());
            };
            return std::find_if(hand.begin(), hand.end(), isSame) - hand.begin();
        };
        for (const Card card : hand) {
            auto& kind = m_kinds[kindOf(card)];
            ++kind.left;
            kind.points = GetCardValue(card, rules.game);
        }
        for (const auto& meld : candidates) {
            auto& needed = m_candidates.emplace_back();
            for (const Card card : meld)
                needed.push_back(&m_kinds[kindOf(card)]);
        }
        m_leastDeadwood = Deadwood();
        Try(0);
    }

    const std::vector<std::size_t>& Best() const { return m_best; }
    int LeastDeadwood() const { return m_leastDeadwood; }

private:
    void Try(std::size_t first)
    {
        for (auto i = first; i < m_candidates.size(); ++i) {
            if (Take(m_candidates[i])) {
                m_chosen.push_back(i);
                if (const int deadwood = Deadwood(); deadwood < m_leastDeadwood) {
                    m_leastDeadwood = deadwood;
                    m_best = m_chosen;
                }
                Try(i); // try the same meld again: the hand may hold its cards twice
                m_chosen.pop_back();
            }
            GiveBack(m_candidates[i]);
        }
    }

    static bool Take(const std::vector<Kind*>& cards)
    {
        bool hasAll = true;
        for (auto* kind : cards)
            hasAll &= --kind->left >= 0;
        return hasAll;
    }

    static void GiveBack(const std::vector<Kind*>& cards)
    {
        for (auto* kind : cards)
            ++kind->left;
    }

    int Deadwood() const
    {
        int points = 0, highest = 0;
        for (const auto& kind : m_kinds) {
            points += kind.left * kind.points;
            if (kind.left > 0)
                highest = std::max(highest, kind.points);
        }
        return m_isDiscarding ? points - highest : points;
    }

    bool m_isDiscarding;
    std::vector<Kind> m_kinds;
    std::vector<std::vector<Kind*>> m_candidates;
    std::vector<std::size_t> m_chosen, m_best;
    int m_leastDeadwood;
};

}

MeldSearch::Choice MeldSearch::Choose(const CardsList& hand, const std::vector<Meld>& candidates) const
{
    const Search search(*this, hand, candidates);
    Choice choice{{}, search.LeastDeadwood()};
    for (const auto index : search.Best())
        choice.melds.push_back(candidates[index]);
    return choice;
}

}
