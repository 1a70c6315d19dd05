/*
 * Splits a gin hand into melds, leftovers and a discard, and supplies the card values for that.
 * ArrangeOptimalHand may reorder the cards freely, while GetOptimalMeldsInGinHand accepts only
 * melds that lie side by side; both let MeldSearch choose and GetLeftOvers divide the rest.
 * SortHandForKnock builds on the second and writes the result back into the hand. Card values and
 * the place of the Ace depend on the current game and meld mode, so the same cards can give
 * another result under other settings.
 */
#include "rummy/rules/RummyHandTools.h"

#include "engine/core/Error.h"
#include "rummy/rules/CardComparers.h"
#include "rummy/rules/Couples.h"
#include "rummy/rules/MeldBuilder.h"
#include "rummy/rules/MeldSearch.h"
#include "rummy/rules/NeighbourMelds.h"

#include <algorithm>

namespace rummy {

namespace {

std::vector<Meld> ChooseMelds(const CardsList& hand, const std::vector<Meld>& candidates, bool isDiscarding)
{
    MeldSearch search;
    search.value = [](Card card) { return RummyHandTools::GetCardValue(card); };
    search.isDiscarding = isDiscarding;
    return search.Choose(hand, candidates).melds;
}

std::vector<int> FirstIndexes(const std::vector<Meld>& melds, const CardsList& hand)
{
    std::vector<int> indexes;
    for (const auto& meld : melds)
        indexes.push_back(hand.IndexOf(meld[0]));
    return indexes;
}

// The sort button always allows the Ace at both ends, but no gin table accepts an Ace above the King.
AceRankMeldMode AllowedHere(AceRankMeldMode aceRankMeldMode)
{
    return CurrentMeldMode() == AceRankMeldMode::AceLow ? AceRankMeldMode::AceLow : aceRankMeldMode;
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
    // Natural cards must fall by as many ranks as they lie places apart: 9, joker, 7 falls by 2
    // over 2 places. In a rising run the difference is negative.
    if (second != run.end())
        return order - GetCardSequenceOrder(*second, false) == second - first;
    // One card with two jokers is descending if there are not enough ranks for it to ascend.
    return first == run.begin() ? order >= Card::Queen : first == run.begin() + 2 && order <= Card::Two;
}

// The second of two jokers may lie beyond the last rank, where no card fits. It goes to the run's other end.
void MoveSurplusJokersToFront(Meld& run, bool isFalling, bool aceMayFollowKing)
{
    const auto natural = std::find_if(run.begin(), run.end(), [](Card card) { return !card.IsJoker(); });
    if (natural == run.end())
        return;
    const int order = GetCardSequenceOrder(*natural, false);
    // The number of ranks left beyond the first natural card in the run's direction. With the Ace
    // low, Queen, King, joker has room for 1 card after the Queen but holds 2, so the joker moves
    // to the front and stands for the Jack. Falling, Two, joker, joker has room for 1 and becomes
    // joker, Two, joker.
    const int room = isFalling ? order - 1 : (aceMayFollowKing ? Card::Ace : Card::King) - order;
    if (const auto surplus = (run.end() - natural - 1) - room; surplus > 0)
        std::rotate(run.begin(), run.end() - surplus, run.end());
}

}

GinHand RummyHandTools::ArrangeOptimalHand(const CardsList& hand, bool isDiscarding,
                                           AceRankMeldMode aceRankMeldMode)
{
    auto melds = ChooseMelds(hand, GetAllMeldsInHand(hand, aceRankMeldMode), isDiscarding);
    for (auto& meld : melds) {
        if (meld.type == Meld::RUN && AllowedHere(aceRankMeldMode) == AceRankMeldMode::AceLow)
            MoveSurplusJokersToFront(meld, false, false);
    }
    CardsList sorted = hand;
    SortBySets(sorted);
    // The bool counts as 1, so a player who is discarding has one card more than the size passed
    // here, and GetLeftOvers picks a discard.
    auto [leftovers, discardCard] = GetLeftOvers(sorted, melds, hand.size() - isDiscarding, true);
    // Counted only now because GetLeftOvers may have taken a card out of a meld. Melds of 4, 3 and
    // 3 cards begin at 0, 4 and 7.
    std::vector<int> indexes; // In the arranged hand the melds come first.
    for (int next = 0; const auto& meld : melds)
        indexes.push_back(std::exchange(next, next + int(meld.size())));
    return {std::move(melds), std::move(indexes), std::move(leftovers), discardCard};
}

std::vector<Meld> RummyHandTools::GetAllMeldsInHand(const CardsList& hand, AceRankMeldMode aceRankMeldMode)
{
    CardsList sorted = hand;
    SortBySets(sorted); // the small joker before the big one
    const MeldBuilder builder(sorted, GameType::Gin);
    auto melds = builder.GetRuns(AllowedHere(aceRankMeldMode));
    for (auto& set : builder.GetSets())
        melds.push_back(std::move(set));

    const auto countJokers = [](const CardsList& cards) { return cards.CountSuit(Card::Joker); };
    if (countJokers(hand) > 1) {
        // Adds a twin with the other joker for each meld that holds one, so that the search can
        // use both jokers in separate melds. The count is taken before the loop, so the twins are
        // not visited themselves.
        for (std::size_t i = 0, count = melds.size(); i < count; ++i) {
            if (countJokers(melds[i]) == 1)
                melds.push_back(melds[i].InterchangeJoker());
        }
    }
    std::stable_sort(melds.begin(), melds.end(),
                     [](const Meld& a, const Meld& b) { return a.size() > b.size(); });
    return melds;
}

GinHand RummyHandTools::GetOptimalMeldsInGinHand(const CardsList& orderedHand, bool isDiscarding)
{
    const bool aceMayFollowKing = CurrentMeldMode() != AceRankMeldMode::AceLow;
    auto melds = ChooseMelds(orderedHand, GetNeighbourMelds(orderedHand, aceMayFollowKing), isDiscarding);
    std::stable_sort(melds.begin(), melds.end(), [&](const Meld& a, const Meld& b) {
        return orderedHand.IndexOf(a[0]) < orderedHand.IndexOf(b[0]);
    });
    // Must come before the jokers are moved below, as that can change a meld's first card and with
    // it the index found.
    auto indexes = FirstIndexes(melds, orderedHand);
    auto [leftovers, discardCard] =
        GetLeftOvers(orderedHand, melds, orderedHand.size() - isDiscarding, false);
    for (auto& meld : melds) {
        if (meld.type == Meld::RUN)
            MoveSurplusJokersToFront(meld, IsReverseRun(meld), aceMayFollowKing);
    }
    return {std::move(melds), std::move(indexes), std::move(leftovers), discardCard};
}

GinHand RummyHandTools::SortHandForKnock(CardsList& hand)
{
    GinHand state = GetOptimalMeldsInGinHand(hand, true);
    // Falling runs are turned round before the hand is rebuilt from the melds, so that they lie
    // there in rising order.
    for (auto& meld : state.melds) {
        if (meld.type == Meld::RUN && IsReverseRun(meld))
            std::reverse(meld.begin(), meld.end());
    }
    hand = state.ToCardsList();
    hand.MoveCardToEnd(state.discardCard);
    return state;
}

RummyHandTools::LeftOvers RummyHandTools::GetLeftOvers(const CardsList& hand, std::vector<Meld>& melds,
                                                       std::size_t handSize, bool sortCouples)
{
    LeftOvers leftovers{hand, {}};
    // The discard chosen further down stays in these cards as well; it is only named, not removed.
    for (const auto& meld : melds)
        leftovers.cards.RemoveSomeCards(meld);
    if (sortCouples && leftovers.cards.size() > 2)
        SortCouples(leftovers.cards);

    if (hand.size() == handSize)
        return leftovers;
    if (hand.size() != handSize + 1)
        throw Error("Hand has illegal hand size of " + std::to_string(hand.size()));

    // All cards are melded, so the last meld of more than three gives up its end card, which is
    // why the melds are passed by reference. Threes add up to 9 or 12 but not to 8 or 11, so hands
    // of those sizes must have a longer meld.
    if (leftovers.cards.empty()) {
        const auto longer = std::find_if(melds.rbegin(), melds.rend(),
                                         [](const Meld& meld) { return meld.size() > Meld::minMatchedSize; });
        if (longer == melds.rend())
            throw Error(
                "something was calculated wrong with Gin hand (11/8 cards) with only melds of size of 3.");
        leftovers.cards = longer->RemoveCardsFromEnd(1);
    }
    leftovers.discardCard = GetHighestValueCard(leftovers.cards);
    return leftovers;
}

int RummyHandTools::GetCardValue(Card card)
{
    return GetCardValue(card.rank, CurrentMeldMode());
}

int RummyHandTools::GetCardValue(Card::RankType rank, AceRankMeldMode aceRankMeldMode)
{
    // Jokers and the Ace are dealt with first, since the cap of 10 below would take them for
    // picture cards.
    if (rank >= Card::JokerSmall)
        return 15;
    if (rank == Card::Ace)
        return aceRankMeldMode != AceRankMeldMode::AceLow && CurrentGameType() != GameType::Gin ? 11 : 1;
    return std::min<int>(rank, 10);
}

int RummyHandTools::CalcDeadwoodValue(const CardsList& cards)
{
    int value = 0;
    for (const Card card : cards)
        value += GetCardValue(card);
    return value;
}

Card RummyHandTools::GetHighestValueCard(const CardsList& cards)
{
    Card highest;
    for (const Card card : cards) {
        // Among cards of equal value the last one wins: of a King followed by a Queen, the Queen
        // is returned.
        if (GetCardValue(card) >= GetCardValue(highest))
            highest = card;
    }
    return highest;
}

void RummyHandTools::Sort(CardsList& cards, Meld::MeldType meldType, bool aceHigh)
{
    switch (meldType) {
    case Meld::RUN:
        return SortByRuns(cards, aceHigh);
    case Meld::SET:
        return SortBySets(cards);
    }
    throw Error("non-existing meld type passed");
}

Meld::MeldType RummyHandTools::GetMeldType(const CardsList& cards)
{
    CardsList naturals = cards;
    std::erase_if(naturals, [](Card card) { return card.IsJoker(); });
    // Expects cards that already form a meld, as only the first two natural cards are compared.
    // With fewer than two of them the answer is SET.
    return naturals.size() > 1 && naturals[0].suit == naturals[1].suit ? Meld::RUN : Meld::SET;
}

// Returns the index of the first joker, or -1 if there is none. A joker in front gives 0, so the
// result has to be compared with -1 and not used as a truth value.
int RummyHandTools::IsJoker(const CardsList& cards)
{
    const auto joker = std::find_if(cards.begin(), cards.end(), [](Card card) { return card.IsJoker(); });
    return joker == cards.end() ? -1 : int(joker - cards.begin());
}

}
