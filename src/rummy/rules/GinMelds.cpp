/*
 * Splits a gin hand into melds, leftovers and a card to discard. Both arrangers take the same
 * path: candidate melds are listed, MeldSearch picks the combination with the least deadwood, and
 * GetLeftOvers collects what remains. They differ in the candidates, which come from the whole
 * hand or only from neighbouring cards. Nothing is kept between calls, but SortHandForKnock
 * reorders the hand it is given.
 */
#include "rummy/rules/GinMelds.h"

#include "engine/core/Error.h"
#include "rummy/rules/CardComparers.h"
#include "rummy/rules/CardValue.h"
#include "rummy/rules/Couples.h"
#include "rummy/rules/MeldBuilder.h"
#include "rummy/rules/MeldSearch.h"
#include "rummy/rules/NeighbourMelds.h"

#include <algorithm>

namespace rummy {

namespace {

std::vector<Meld> ChooseMelds(const CardsList& hand, const std::vector<Meld>& candidates, bool isDiscarding)
{
    return MeldSearch{.game = GameType::Gin, .isDiscarding = isDiscarding}.Choose(hand, candidates).melds;
}

std::vector<int> FirstIndexes(const std::vector<Meld>& melds, const CardsList& hand)
{
    std::vector<int> indexes;
    // A meld's first card stands for its position, so this must run while the meld still lies in
    // hand order.
    for (const auto& meld : melds)
        indexes.push_back(hand.IndexOf(meld[0]));
    return indexes;
}

// Returns the card that is worth the most, the last one among equals.
Card HighestCard(const CardsList& cards)
{
    Card highest;
    for (const Card card : cards) {
        if (GetCardValue(card, GameType::Gin) >= GetCardValue(highest, GameType::Gin))
            highest = card;
    }
    return highest;
}

// Returns whether a run is in descending order.
bool IsReverseRun(const Meld& run)
{
    const auto isNatural = [](Card card) { return !card.IsJoker(); };
    const auto first = std::find_if(run.begin(), run.end(), isNatural);
    if (first == run.end())
        return false;
    const auto second = std::find_if(first + 1, run.end(), isNatural);
    const int order = GetCardSequenceOrder(*first, false);
    // Two natural cards settle the direction: in 9, joker, 7 the order falls by 2 over a distance
    // of 2.
    if (second != run.end())
        return order - GetCardSequenceOrder(*second, false) == second - first;
    // One card with two jokers is descending if there are not enough ranks for it to ascend.
    return first == run.begin() ? order >= Card::Queen : first == run.begin() + 2 && order <= Card::Two;
}

// The second of two jokers may lie beyond the last rank, where no card fits. It goes to the run's other end.
void MoveSurplusJokersToFront(Meld& run, bool isFalling)
{
    const auto natural = std::find_if(run.begin(), run.end(), [](Card card) { return !card.IsJoker(); });
    if (natural == run.end())
        return;
    // For a rising Jack, Queen and two jokers, room is 13 - 11 = 2, but three cards follow the
    // Jack. One joker is surplus, and the run becomes joker, Jack, Queen, joker.
    const int order = GetCardSequenceOrder(*natural, false);
    const int room = isFalling ? order - 1 : Card::King - order;
    if (const auto surplus = (run.end() - natural - 1) - room; surplus > 0)
        std::rotate(run.begin(), run.end() - surplus, run.end());
}

}

GinHand GinMelds::ArrangeOptimalHand(const CardsList& hand, bool isDiscarding)
{
    auto melds = ChooseMelds(hand, GetAllMeldsInHand(hand), isDiscarding);
    CardsList sorted = hand;
    SortBySets(sorted);
    // This may take the last card of a meld, so the indexes are counted only afterwards. Melds of
    // 4, 3 and 3 cards begin at 0, 4 and 7.
    auto [leftovers, discardCard] = GetLeftOvers(sorted, melds, hand.size() - isDiscarding, true);
    std::vector<int> indexes; // In the arranged hand the melds come first.
    for (int next = 0; const auto& meld : melds)
        indexes.push_back(std::exchange(next, next + int(meld.size())));
    return {std::move(melds), std::move(indexes), std::move(leftovers), discardCard};
}

std::vector<Meld> GinMelds::GetAllMeldsInHand(const CardsList& hand)
{
    CardsList sorted = hand;
    SortBySets(sorted); // the small joker before the big one
    const MeldBuilder builder(sorted, GameType::Gin);
    auto melds = builder.GetRuns();
    for (auto& set : builder.GetSets())
        melds.push_back(std::move(set));

    const auto countJokers = [](const CardsList& cards) { return cards.CountSuit(Card::Joker); };
    if (countJokers(hand) > 1) {
        // MeldBuilder takes the hand's first joker first, and the search tells the jokers apart.
        // Without these twins, two melds could not use one joker each. The count is fixed
        // beforehand because the loop appends to the list it walks.
        for (std::size_t i = 0, count = melds.size(); i < count; ++i) {
            if (countJokers(melds[i]) == 1)
                melds.push_back(melds[i].InterchangeJoker());
        }
    }
    // Stable, so melds of equal length keep the order in which they were listed, which breaks ties
    // in the search.
    std::stable_sort(melds.begin(), melds.end(),
                     [](const Meld& a, const Meld& b) { return a.size() > b.size(); });
    return melds;
}

GinHand GinMelds::GetMeldsInOrderedHand(const CardsList& orderedHand, bool isDiscarding)
{
    auto melds = ChooseMelds(orderedHand, GetNeighbourMelds(orderedHand), isDiscarding);
    std::stable_sort(melds.begin(), melds.end(), [&](const Meld& a, const Meld& b) {
        return orderedHand.IndexOf(a[0]) < orderedHand.IndexOf(b[0]);
    });
    // Taken before surplus jokers move, since a run may then begin with a card that lies at its
    // end in the hand.
    auto indexes = FirstIndexes(melds, orderedHand);
    auto [leftovers, discardCard] =
        GetLeftOvers(orderedHand, melds, orderedHand.size() - isDiscarding, false);
    for (auto& meld : melds) {
        if (meld.type == Meld::RUN)
            MoveSurplusJokersToFront(meld, IsReverseRun(meld));
    }
    return {std::move(melds), std::move(indexes), std::move(leftovers), discardCard};
}

// The hand must still include the card to discard. Falling runs are turned round to lie from low
// to high before the list is rebuilt.
GinHand GinMelds::SortHandForKnock(CardsList& hand)
{
    GinHand state = GetMeldsInOrderedHand(hand, true);
    for (auto& meld : state.melds) {
        if (meld.type == Meld::RUN && IsReverseRun(meld))
            std::reverse(meld.begin(), meld.end());
    }
    hand = state.ToCardsList();
    hand.MoveCardToEnd(state.discardCard);
    return state;
}

GinMelds::LeftOvers GinMelds::GetLeftOvers(const CardsList& hand, std::vector<Meld>& melds,
                                           std::size_t handSize, bool sortCouples)
{
    LeftOvers leftovers{hand, {}};
    for (const auto& meld : melds)
        leftovers.cards.RemoveSomeCards(meld);
    if (sortCouples && leftovers.cards.size() > 2)
        SortCouples(leftovers.cards);

    // Without an extra card the discard card stays empty, which HandState reads as no discard.
    if (hand.size() == handSize)
        return leftovers;
    if (hand.size() != handSize + 1)
        throw Error("Hand has illegal hand size of " + std::to_string(hand.size()));

    // With eleven cards in melds of 4, 4 and 3, the second four gives up its last card. The
    // caller's meld is shortened too, so the card does not appear twice.
    if (leftovers.cards.empty()) {
        const auto longer = std::find_if(melds.rbegin(), melds.rend(),
                                         [](const Meld& meld) { return meld.size() > Meld::minMatchedSize; });
        if (longer == melds.rend())
            throw Error("a hand of melds with three cards each has no card to discard");
        leftovers.cards = longer->RemoveCardsFromEnd(1);
    }
    leftovers.discardCard = HighestCard(leftovers.cards);
    return leftovers;
}

}
