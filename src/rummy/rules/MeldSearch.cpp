#include "rummy/rules/MeldSearch.h"

#include "engine/core/Error.h"
#include "rummy/rules/CardComparers.h"
#include "rummy/rules/CardValue.h"
#include "rummy/rules/Rummy51Melds.h"

#include <algorithm>
#include <bit>
#include <unordered_map>

namespace rummy {

namespace {

// How often each of up to 15 different cards occurs: four bits for each, of which the highest stays free. The
// last four count cards that the hand does not hold.
using Counts = std::uint64_t;

constexpr int bitsOfCard = 4;
constexpr std::size_t mostCards = 15;
constexpr Counts freeBits = 0x8888888888888888;

constexpr bool Contains(Counts cards, Counts others)
{
    return (((cards | freeBits) - others) & freeBits) == freeBits;
}

class Search {
public:
    Search(const MeldSearch& rules, const CardsList& hand, const std::vector<Meld>& candidates);

    // Returns the indexes of the melds.
    std::vector<std::size_t> Choose();
    int LeastDeadwood() const { return m_least; }

private:
    struct Candidate {
        Counts cards = 0;
        int points = 0;
    };

    // What remains to be decided about a hand.
    struct Rest {
        Counts cards;
        int missingPoints;
        bool mayDiscard;

        Rest Without(const Candidate& meld) const
        {
            return {cards - meld.cards, std::max(missingPoints - meld.points, 0), mayDiscard};
        }
        bool operator==(const Rest&) const = default;
    };
    struct Hash {
        std::size_t operator()(const Rest& rest) const
        {
            const Counts others = Counts(rest.missingPoints) * 2 + rest.mayDiscard;
            const Counts mixed = (rest.cards ^ others << 56) * 0x9E3779B97F4A7C15;
            return mixed ^ mixed >> 32;
        }
    };

    int Least(const Rest& rest);

    static constexpr int impossible = 1'000'000;

    Rest m_hand;
    std::vector<int> m_values; // of each different card
    std::vector<Candidate> m_candidates;
    std::vector<std::vector<Candidate>> m_beginningWith; // the same by the first card that they need
    std::unordered_map<Rest, int, Hash> m_known;
    int m_least = 0;
};

Search::Search(const MeldSearch& rules, const CardsList& hand, const std::vector<Meld>& candidates)
    : m_hand{0, rules.missingPoints, rules.isDiscarding}
{
    // Melds lie close together in this order, so that few different rests occur.
    CardsList sorted = hand;
    SortBySets(sorted);
    CardsList kinds;
    const auto isSame = [&](Card a, Card b) {
        return a == b || (rules.anyJokerWillDo && a.IsJoker() && b.IsJoker());
    };
    const auto count = [&](Card card) {
        const auto kind = std::ranges::find_if(kinds, [&](Card other) { return isSame(card, other); });
        return Counts(1) << bitsOfCard * (kind - kinds.begin());
    };
    for (const Card card : sorted) {
        if (kinds.empty() || !isSame(kinds.back(), card)) {
            kinds.push_back(card);
            m_values.push_back(GetCardValue(card, rules.game));
        }
        if (kinds.size() > mostCards)
            throw engine::Error("A hand of too many cards: " + hand.ToString());
        m_hand.cards += count(card);
    }

    m_beginningWith.resize(kinds.size() + 1);
    for (const Meld& meld : candidates) {
        Candidate& candidate = m_candidates.emplace_back();
        for (const Card card : meld)
            candidate.cards += count(card);
        if (rules.missingPoints > 0)
            candidate.points = Rummy51Melds::FindMeldScore(meld, meld.type);
        m_beginningWith[std::countr_zero(candidate.cards) / bitsOfCard].push_back(candidate);
    }
}

std::vector<std::size_t> Search::Choose()
{
    m_least = Least(m_hand);
    if (m_least >= impossible) {
        m_hand.missingPoints = 0;
        m_least = Least(m_hand);
    }
    std::vector<std::size_t> chosen;
    Rest rest = m_hand;
    for (std::size_t i = 0; i < m_candidates.size(); ++i) {
        const Candidate& meld = m_candidates[i];
        while (Contains(rest.cards, meld.cards) && Least(rest.Without(meld)) == m_least) {
            rest = rest.Without(meld);
            chosen.push_back(i); // perhaps once more: the hand may hold the same cards twice
        }
    }
    return chosen;
}

// The first card is left over, discarded, or lies in one of the melds; and so on with what remains.
int Search::Least(const Rest& rest)
{
    if (rest.cards == 0)
        return rest.missingPoints > 0 ? impossible : 0;
    const auto [known, isNew] = m_known.try_emplace(rest);
    if (!isNew)
        return known->second;
    int& least = known->second; // stays where it is when others are added

    const auto first = std::size_t(std::countr_zero(rest.cards) / bitsOfCard);
    Rest others = rest;
    others.cards -= Counts(1) << bitsOfCard * first;
    least = m_values[first] + Least(others);
    if (others.mayDiscard) {
        others.mayDiscard = false;
        least = std::min(least, Least(others));
    }
    for (const Candidate& meld : m_beginningWith[first])
        if (Contains(rest.cards, meld.cards))
            least = std::min(least, Least(rest.Without(meld)));
    return least;
}

}

MeldSearch::Choice MeldSearch::Choose(const CardsList& hand, const std::vector<Meld>& candidates) const
{
    Search search(*this, hand, candidates);
    Choice choice;
    for (const auto index : search.Choose())
        choice.melds.push_back(candidates[index]);
    choice.deadwood = search.LeastDeadwood();
    return choice;
}

}
