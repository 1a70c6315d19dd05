/*
 * Lists the possible runs and sets of a hand. The constructor reduces the hand to a table of suits
 * and orders plus the different jokers, and the two getters only read these, so they can be called
 * in any order. Runs are grown card by card with backtracking, and sets come from the subsets of
 * each rank.
 */
#include "rummy/rules/MeldBuilder.h"

#include "rummy/rules/CardComparers.h"

namespace rummy {

namespace {

constexpr int lowestOrder = 1; // of an Ace below the Two

Card::RankType RankAt(int order)
{
    return order == lowestOrder ? Card::Ace : Card::RankType(order);
}

}

MeldBuilder::MeldBuilder(const CardsList& hand, GameType gameType)
    : m_highestOrder(gameType == GameType::Gin ? Card::King : Card::Ace)
{
    // A card held twice is marked only once. An Ace is marked at both ends, but gin never reads
    // the upper one because its highest order is the King.
    for (const Card card : hand) {
        if (!card.IsJoker())
            for (const bool aceHigh : {false, true})
                m_suits[card.suit][GetCardSequenceOrder(card, aceHigh)] = true;
        else if (!m_jokers.Contains(card))
            m_jokers.push_back(card);
    }
}

std::vector<Meld> MeldBuilder::GetRuns() const
{
    std::vector<Meld> runs;
    CardsList run;
    for (const auto suit : {Card::Clubs, Card::Diamonds, Card::Hearts, Card::Spades})
        for (int order = lowestOrder; order + 2 <= m_highestOrder; ++order)
            GrowRun(run, 0, suit, order, runs);
    return runs;
}

void MeldBuilder::GrowRun(CardsList& run, std::size_t jokers, Card::SuitType suit, int nextOrder,
                          std::vector<Meld>& runs) const
{
    const bool mayBeginWithJoker = nextOrder > Card::King;
    // At least two natural cards are needed, since one with two jokers is listed as a set. A joker
    // in front is accepted only when the run has reached the King: joker, 5, 6 would merely repeat
    // 5, 6, joker.
    if (run.size() >= Meld::minMatchedSize && run.size() >= jokers + 2 &&
        (mayBeginWithJoker || !run.front().IsJoker()))
        runs.emplace_back(run, Meld::RUN);
    if (nextOrder > m_highestOrder || run.size() == Meld::maxRunSize)
        return;

    // The one list is shared by the whole recursion, so each card added must be taken off again.
    // The number of jokers used is also the index of the next one.
    const auto growWith = [&](Card card) {
        run.push_back(card);
        GrowRun(run, jokers + card.IsJoker(), suit, nextOrder + 1, runs);
        run.pop_back();
    };
    if (m_suits[suit][nextOrder])
        growWith({suit, RankAt(nextOrder)});
    if (jokers < m_jokers.size())
        growWith(m_jokers[jokers]);
}

std::vector<Meld> MeldBuilder::GetSets() const
{
    std::vector<Meld> sets;
    for (int order = lowestOrder; order <= Card::King; ++order) {
        CardsList cards;
        for (const auto suit : {Card::Clubs, Card::Diamonds, Card::Hearts, Card::Spades})
            if (m_suits[suit][order])
                cards.emplace_back(suit, RankAt(order));
        // Each bit of chosen selects one card, and the full set comes first. With three cards it
        // starts at 7: the three alone, then with the first joker; the second would make five,
        // which is too many.
        for (unsigned chosen = (1u << cards.size()) - 1; chosen > 0; --chosen) {
            CardsList set;
            for (std::size_t i = 0; i < cards.size(); ++i)
                if (chosen >> i & 1)
                    set.push_back(cards[i]);
            const auto add = [&] {
                if (set.size() >= Meld::minMatchedSize && set.size() <= Meld::maxSetSize)
                    sets.emplace_back(set, Meld::SET);
            };
            add();
            for (const Card joker : m_jokers) {
                set.push_back(joker);
                add();
            }
        }
    }
    return sets;
}

}
