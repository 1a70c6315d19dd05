#include "rummy/rules/MeldBuilder.h"

#include "rummy/rules/CardComparers.h"

#include <algorithm>
#include <span>

namespace rummy {

namespace {

bool Follows(Card card, Card before, int ranksAway, bool aceHigh)
{
    return card.suit == before.suit &&
           GetCardSequenceOrder(card, aceHigh) == GetCardSequenceOrder(before, aceHigh) + ranksAway;
}

CardsList RunWithoutJokers(const CardsList& cards, std::size_t start, bool aceHigh)
{
    auto end = start + 1;
    while (end < cards.size() && Follows(cards[end], cards[end - 1], 1, aceHigh))
        ++end;
    return {cards.begin() + start, cards.begin() + end};
}

// A joker goes below a run that can't rise any further.
void AddJoker(CardsList& run, Card joker, bool aceHigh)
{
    const bool isAtTop = run.back().rank == (aceHigh ? Card::Ace : Card::King);
    run.insert(isAtTop ? run.begin() : run.end(), joker);
}

// The run uses up all the jokers: in its gaps first, then to grow longer.
CardsList RunWithJokers(const CardsList& cards, std::size_t start, std::span<const Card> jokers, bool aceHigh)
{
    CardsList run{cards[start]};
    auto next = start + 1;
    std::size_t gaps = 0;
    for (int ranksAway = 1; gaps <= jokers.size() && next < cards.size(); ++ranksAway) {
        if (Follows(cards[next], cards[start], ranksAway, aceHigh)) {
            run.push_back(cards[next++]);
            continue;
        }
        if (gaps < jokers.size())
            AddJoker(run, jokers[gaps], aceHigh);
        ++gaps;
    }
    for (; gaps < jokers.size(); ++gaps)
        AddJoker(run, jokers[gaps], aceHigh);
    return run;
}

void AddOnce(std::vector<Meld>& melds, Meld meld)
{
    if (std::find(melds.begin(), melds.end(), meld) == melds.end())
        melds.push_back(std::move(meld));
}

}

MeldBuilder::MeldBuilder(const CardsList& hand, GameType gameType) : m_isGin(gameType == GameType::Gin)
{
    for (const Card card : hand) {
        if (card.IsJoker())
            m_jokers.push_back(card);
        else if (!m_cards.Contains(card))
            m_cards.push_back(card);
    }
}

std::vector<Meld> MeldBuilder::GetRuns() const
{
    std::vector<Meld> longest;
    AddLongestRuns(longest, false);
    if (!m_isGin)
        AddLongestRuns(longest, true);

    std::vector<Meld> runs;
    for (const auto& run : longest) {
        for (auto first = run.begin(); run.end() - first >= 3; ++first) {
            for (auto last = run.end(); last - first >= 3; --last)
                AddOnce(runs, {CardsList(first, last), Meld::RUN});
        }
    }
    return runs;
}

void MeldBuilder::AddLongestRuns(std::vector<Meld>& runs, bool aceHigh) const
{
    CardsList cards = m_cards;
    SortByRuns(cards, aceHigh);
    const auto add = [&](CardsList run, std::size_t minimumSize) {
        if (run.size() >= minimumSize)
            AddOnce(runs, {std::move(run), Meld::RUN});
    };

    const std::span<const Card> jokers = m_jokers;
    for (std::size_t start = 0; start + 1 < cards.size(); ++start) {
        const Card card = cards[start], next = cards[start + 1];
        if (!m_isGin || jokers.empty())
            add(RunWithoutJokers(cards, start, aceHigh), 3);
        if (jokers.empty())
            continue;
        if (m_isGin && card.rank != Card::Ace && Follows(next, card, 1, aceHigh))
            add({jokers[0], card, next}, 3);
        add(RunWithJokers(cards, start, jokers.first(1), aceHigh), 3);
        if (jokers.size() > 1)
            add(RunWithJokers(cards, start, jokers.first(2), aceHigh), 4);
        // The card between these two may be needed in a set.
        if (m_isGin && start + 2 < cards.size() && Follows(cards[start + 2], card, 2, aceHigh))
            add({card, jokers[0], cards[start + 2]}, 3);
    }
}

std::vector<Meld> MeldBuilder::GetSets() const
{
    std::vector<Meld> sets;
    for (const auto& set : GetLongestSets()) {
        AddOnce(sets, set);
        for (std::size_t left = 0; set.size() > 3 && left < set.size(); ++left) {
            CardsList others = set;
            others.erase(others.begin() + left);
            AddOnce(sets, {std::move(others), Meld::SET});
        }
    }
    return sets;
}

std::vector<Meld> MeldBuilder::GetLongestSets() const
{
    CardsList cards = m_cards;
    SortBySets(cards);
    const auto isPair = [&](std::size_t a, std::size_t b) {
        return b < cards.size() && cards[a].rank == cards[b].rank;
    };

    std::vector<Meld> sets;
    std::size_t start = 0, last = 1;
    while (start < cards.size() && start + 3 <= cards.size() + m_jokers.size()) {
        if (m_jokers.size() == 2) {
            CardsList set{cards[start]};
            if (!m_isGin && isPair(start, start + 1))
                set.push_back(cards[start + 1]);
            sets.emplace_back(set += m_jokers, Meld::SET);
        }
        if (!isPair(start, last)) {
            start = last++;
            continue;
        }
        while (isPair(last, last + 1))
            ++last;
        CardsList set(cards.begin() + start, cards.begin() + last + 1);
        if (set.size() == 2 && m_jokers.size() == 2)
            set += m_jokers;
        else if (set.size() < Meld::maxSetSize && !m_jokers.empty())
            set.push_back(m_jokers[0]);
        if (set.size() >= Meld::minMatchedSize)
            sets.emplace_back(std::move(set), Meld::SET);
        start = last + 1; // from there the walk returns to `last`, which may pair up with jokers alone
    }
    return sets;
}

}
