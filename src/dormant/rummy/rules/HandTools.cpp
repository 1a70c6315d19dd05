/*
 * Answers questions about cards without keeping any state: what is left beside the melds, which
 * card is dearest, where a joker is and how an Ace counts. GetLeftOvers works on a copy of the
 * hand and uses GetHighestValueCard for the discard.
 */
#include "dormant/rummy/rules/HandTools.h"

#include "rummy/rules/CardComparers.h"
#include "rummy/rules/CardValue.h"

#include <algorithm>

namespace rummy {

HandTools::LeftOvers HandTools::GetLeftOvers(const CardsList& hand, const std::vector<Meld>& melds,
                                             int handSize)
{
    // For a hand size of 10, 10 cards give no discard, 11 give one, and 9 or 12 throw.
    const int spare = int(hand.size()) - handSize;
    if (spare != 0 && spare != 1)
        throw ArgumentError(Format("Hand has illegal hand size of {0}", hand.size()));
    LeftOvers result{.cards = hand, .discard = {}};
    for (const Meld& meld : melds)
        result.cards.RemoveSomeCards(meld);
    if (spare == 1) {
        // Chosen after the melds are gone, so it never breaks one. If nothing is left, it is an
        // empty card.
        result.discard = GetHighestValueCard(result.cards);
        result.cards.Remove(result.discard);
    }
    return result;
}

Card HandTools::GetHighestValueCard(const CardsList& cards)
{
    const auto highest =
        std::ranges::max_element(cards, {}, [](Card card) { return GetCardValue(card, GameType::Gin); });
    return highest == cards.end() ? Card() : *highest;
}

bool HandTools::IsAceHigh(const Meld& meld, int index)
{
    const auto place = size_t(index);
    // In Q K A, place 2 counts high; in A 2 3, place 0 does not. The card at the place is not
    // checked, so the caller must pass the place of an Ace.
    const bool followsKing = place > 0 && place + 1 == meld.size() && meld[place - 1].rank == Card::King;
    return meld.type == Meld::SET || followsKing;
}

int HandTools::IndexOfJoker(const CardsList& cards)
{
    const auto joker = std::ranges::find_if(cards, &Card::IsJoker);
    return joker == cards.end() ? -1 : int(joker - cards.begin());
}

void HandTools::Sort(CardsList& cards, Meld::MeldType type, bool aceHigh)
{
    // For sets aceHigh has no effect.
    if (type == Meld::SET)
        SortBySets(cards);
    else
        SortByRuns(cards, aceHigh);
}

}
