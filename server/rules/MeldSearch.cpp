/*
 * Finds all melds in a hand once, in the constructor, so that ForEachSplit only has to combine
 * those that share no card. Cards are bits of a Selection, which makes tests for overlap cheap,
 * while the positions in a Meld keep the order in which it is laid. Runs and sets grow by one card
 * per recursion.
 */
#include "server/rules/MeldSearch.h"

namespace server {

// The callers check the size first, since the positions have room for longestRun cards.
MeldSearch::Meld MeldSearch::Meld::With(int position) const
{
    Meld longer = *this;
    longer.cards |= 1u << position;
    longer.positions[longer.size++] = uint8_t(position);
    return longer;
}

MeldSearch::MeldSearch(const Cards& hand, Aces aces)
    : m_hand(hand), m_highestRank(Card::king + (aces == Aces::LowOrHigh))
{
    for (size_t i = 0; i < hand.size(); ++i) {
        if (hand[i].IsJoker()) {
            m_jokers |= 1u << i;
        } else {
            m_ofRank[size_t(hand[i].rank)] |= 1u << i;
            m_ofSuit[size_t(hand[i].suit)] |= 1u << i;
        }
    }
    // A run starts no higher than the jack if aces are low, or the queen if an ace may follow the
    // king as rank 14.
    for (int suit = 0; suit < Card::suits; ++suit)
        for (int rank = Card::ace; rank + 2 <= m_highestRank; ++rank)
            GrowRun({}, suit, rank);
    for (const Selection naturals : m_ofRank)
        if (std::popcount(naturals | m_jokers) >= int(smallestMeld))
            GrowSet({}, naturals, m_jokers);
}

void MeldSearch::GrowRun(const Meld& run, int suit, int nextRank)
{
    if (nextRank <= m_highestRank && run.size < longestRun) {
        const Selection naturals = m_ofRank[size_t(nextRank > Card::king ? Card::ace : nextRank)];
        // A joker fits at any rank, but a card already in the run is masked out.
        Selection fitting = ((naturals & m_ofSuit[size_t(suit)]) | m_jokers) & ~run.cards;
        for (; fitting; fitting &= fitting - 1)
            GrowRun(run.With(std::countr_zero(fitting)), suit, nextRank + 1);
    }
    // Added after the recursion, so 4-5-6-7 is listed before 4-5-6. The demand for two natural
    // cards matches StartOfRun.
    if (run.size >= smallestMeld && std::popcount(run.cards & ~m_jokers) >= 2)
        m_melds.push_back(run);
}

// Takes cards in the order of their positions, and jokers last, so that no set is found twice.
void MeldSearch::GrowSet(const Meld& set, Selection naturals, Selection jokers)
{
    for (; naturals && set.size < largestSet; naturals &= naturals - 1) {
        const int position = std::countr_zero(naturals);
        // Drops all cards of the suit just taken, so a second copy from another pack can't join
        // the set.
        GrowSet(set.With(position), naturals & ~m_ofSuit[size_t(m_hand[size_t(position)].suit)], jokers);
    }
    // Passing no naturals keeps them from following a joker. Three fives and one joker give five
    // sets: all four cards, the three fives, and each pair of fives with the joker.
    for (; jokers && set.size > 0 && set.size < largestSet; jokers &= jokers - 1)
        GrowSet(set.With(std::countr_zero(jokers)), 0, jokers & (jokers - 1));
    if (set.size >= smallestMeld)
        m_melds.push_back(set);
}

Cards MeldSearch::CardsOf(Selection selection) const
{
    Cards cards;
    ForEachCard(selection, [&](Card card, Selection) { cards.push_back(card); });
    return cards;
}

Cards MeldSearch::CardsOf(const Meld& meld) const
{
    Cards cards(meld.size);
    for (size_t i = 0; i < meld.size; ++i)
        cards[i] = m_hand[meld.positions[i]];
    return cards;
}

std::vector<Cards> MeldSearch::CardsOf(Melds melds) const
{
    std::vector<Cards> list;
    for (const Meld* meld : melds)
        list.push_back(CardsOf(*meld));
    return list;
}

}
