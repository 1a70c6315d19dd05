/*
 * Arranges a Rummy 51 hand into its best melds, finds the melds that the player has already laid
 * side by side, and checks and scores melds. Hands to be rearranged go from GetAllMeldsInHand
 * through ChooseMelds, which lets MeldSearch pick and then gives each meld its own jokers.
 * FindNeighbourMelds leaves the order alone and fills a table from the last card to the first,
 * with IsMeldValid and FindMeldScore judging each stretch. Points still missing for opening steer
 * both ways.
 */
#include "rummy/rules/Rummy51Melds.h"

#include "rummy/rules/CardComparers.h"
#include "rummy/rules/CardValue.h"
#include "rummy/rules/MeldBuilder.h"
#include "rummy/rules/MeldSearch.h"
#include "rummy/rules/RummyMeldsComparator.h"

#include <algorithm>

namespace rummy {

namespace {

CardsList WithoutJokers(CardsList cards)
{
    std::erase_if(cards, [](Card card) { return card.IsJoker(); });
    return cards;
}

// Melds are built with the hand's first jokers. Here each gets jokers that no other meld has taken.
void DealOutJokers(CardsList jokers, std::vector<Meld>& melds)
{
    for (auto& meld : melds) {
        for (Card& card : meld) {
            // A joker already taken by an earlier meld is swapped for the first one left in the
            // pool. This relies on the melds using no more jokers than the pool holds.
            if (card.IsJoker() && !jokers.Remove(card))
                card = jokers.RemoveCardsFromBeginning(1).front();
        }
    }
}

Rummy51Melds::OptimumMelds ChooseMelds(const CardsList& hand, const std::vector<Meld>& candidates,
                                       bool isDiscarding, int missingPoints)
{
    const MeldSearch search{.game = GameType::Contract,
                            .isDiscarding = isDiscarding,
                            .anyJokerWillDo = true,
                            .missingPoints = missingPoints};
    auto [melds, deadwood] = search.Choose(hand, candidates);
    // Must happen before callers take the melds out of the hand: if two melds named the same
    // joker, the other one would stay among the leftovers and the named one would appear twice.
    DealOutJokers(hand.CardsBySuit(Card::Joker), melds);
    return {std::move(melds), std::min(deadwood, Rummy51Melds::maxDeadwoodValue)};
}

}

CardsList Rummy51Melds::ArrangeOptimalHand(const CardsList& hand, bool isDiscarding, int missingPoints)
{
    const std::vector<Meld> candidates = GetAllMeldsInHand(hand);
    std::vector<Meld> melds = ChooseMelds(hand, candidates, false, missingPoints).myOptimumMelds;
    // Melds that leave a single card win the round, even if two other cards would count less.
    if (isDiscarding)
        if (OptimumMelds hunt = ChooseMelds(hand, candidates, true, 0); hunt.myDeadwood == 0)
            melds = std::move(hunt.myOptimumMelds);
    CardsList leftovers = hand;
    for (const Meld& meld : melds)
        leftovers.RemoveSomeCards(meld);
    // With every card melded there is nothing to discard, so the first meld of more than the
    // minimum size gives up its last card and is still long enough. If there is none, the
    // leftovers stay empty.
    if (leftovers.empty() && isDiscarding) {
        const auto longer =
            std::ranges::find_if(melds, [](const Meld& meld) { return meld.size() > Meld::minMatchedSize; });
        if (longer != melds.end())
            leftovers = longer->RemoveCardsFromEnd(1);
    }
    std::ranges::sort(leftovers, {}, [](Card card) { return std::pair(card.rank, card.suit); });

    CardsList order;
    for (const Meld& meld : melds)
        order += meld;
    return order += leftovers;
}

Rummy51Melds::OptimumMelds Rummy51Melds::GetOptimumMelds(const CardsList& hand, bool runOverSets)
{
    return ChooseMelds(hand, GetAllMeldsInHand(hand, runOverSets), false, 0);
}

std::vector<Meld> Rummy51Melds::GetAllMeldsInHand(const CardsList& hand, bool runOverSets)
{
    const MeldBuilder builder(hand, GameType::Contract);
    auto melds = builder.GetRuns();
    for (auto& set : builder.GetSets())
        melds.push_back(std::move(set));
    std::stable_sort(melds.begin(), melds.end(), RummyMeldsComparator{runOverSets});
    return melds;
}

std::vector<Rummy51Melds::PlacedMeld> Rummy51Melds::FindNeighbourMelds(const CardsList& hand,
                                                                       int missingPoints)
{
    // The inner call asks for no points and so does not come back here. Its melds are kept if at
    // most one card lies outside them. The test adds 1 to the melded cards because subtracting
    // from the unsigned size would wrap for an empty hand.
    if (missingPoints > 0) {
        auto melds = FindNeighbourMelds(hand);
        size_t melded = 0;
        for (const PlacedMeld& each : melds)
            melded += each.meld.size();
        if (melded + 1 >= hand.size())
            return melds;
    }

    struct Rest {
        int deadwood;
        std::optional<Meld> first{}; // the meld that has to begin there to reach it
    };
    // The least deadwood from each index on, for each number of points that the melds there have to be worth.
    constexpr int impossible = 1'000'000;
    const int size = int(hand.size());
    // One row for each index and one for the end of the hand, one column for each number of points
    // from 0 up. missingPoints sizes the rows, so it must not be negative.
    std::vector<std::vector<Rest>> rests(size + 1, std::vector<Rest>(missingPoints + 1, {impossible}));
    // Past the last card only a need of 0 points is met. The other columns keep the huge value,
    // and adding card values never brings them below it, so the comparison after the loop can tell
    // them apart.
    rests[size][0].deadwood = 0;
    for (int start = size - 1; start >= 0; --start) {
        const int value = GetCardValue(hand[start], GameType::Contract);
        for (int missing = 0; missing <= missingPoints; ++missing)
            rests[start][missing].deadwood = rests[start + 1][missing].deadwood + value;
        for (int end = start + 3; end <= size; ++end) {
            Meld meld({hand.begin() + start, hand.begin() + end}, Meld::RUN);
            if (!IsMeldValid(meld))
                break;
            // Without missing points there is only column 0, which is reached whatever the meld is
            // worth, so the scoring is spared.
            const int points = missingPoints > 0 ? FindMeldScore(meld, meld.type) : 0;
            for (int missing = 0; missing <= missingPoints; ++missing) {
                // What the meld is worth comes off the need for the rest of the hand, and a
                // surplus is cut to 0. With 51 missing, a meld worth 30 leads to column 21; a
                // second one worth 30 then leads to column 0.
                const int deadwood = rests[end][std::max(missing - points, 0)].deadwood;
                if (deadwood <= rests[start][missing].deadwood)
                    rests[start][missing] = {deadwood, meld};
            }
        }
    }

    // If no choice of melds reaches the points, the least deadwood decides alone.
    int missing = rests[0][missingPoints].deadwood < impossible ? missingPoints : 0;
    std::vector<PlacedMeld> melds;
    for (int start = 0; start < size;) {
        const auto& meld = rests[start][missing].first;
        if (meld) {
            melds.push_back({start, *meld});
            // Repeats the subtraction made while filling the table, so the walk enters the very
            // column that the entry was computed from.
            missing = std::max(missing - FindMeldScore(*meld, meld->type), 0);
        }
        start += meld ? int(meld->size()) : 1;
    }
    std::ranges::stable_sort(melds, std::greater(), [](const PlacedMeld& each) { return each.meld.size(); });
    return melds;
}

bool Rummy51Melds::IsMeldValid(Meld& meld)
{
    if (!IsSet(meld))
        return IsRun(meld);
    meld.type = Meld::SET;
    return true;
}

std::optional<Meld> Rummy51Melds::FormMeld(const CardsList& cards)
{
    if (cards.size() < Meld::minMatchedSize)
        return std::nullopt;
    // Tries the cards as they lie, then from the other end: 9 8 7 comes back as 7 8 9. In 8 7
    // joker the joker thus becomes the 6, not the 9.
    for (const CardsList& order : {cards, CardsList(cards.rbegin(), cards.rend())})
        if (Meld meld(order, Meld::RUN); IsMeldValid(meld))
            return meld;
    std::vector<Meld> melds = GetAllMeldsInHand(cards);
    // The list is longest first, so if its first meld does not hold all the cards, none does. This
    // is how 8 6 7 becomes 6 7 8.
    if (melds.empty() || melds.front().size() < cards.size())
        return std::nullopt;
    melds.erase(melds.begin() + 1, melds.end());
    DealOutJokers(cards.CardsBySuit(Card::Joker), melds);
    return melds.front();
}

bool Rummy51Melds::IsSet(const CardsList& cards)
{
    if (cards.size() < Meld::minMatchedSize || cards.size() > Meld::maxSetSize)
        return false;
    const CardsList naturals = WithoutJokers(cards);
    for (int i = 0; i < int(naturals.size()); ++i) {
        // A second copy of a card is found at the index of the first, so two equal cards from the
        // two packs cannot share a set.
        if (naturals[i].rank != naturals[0].rank || naturals.IndexOf(naturals[i]) != i)
            return false;
    }
    return true;
}

bool Rummy51Melds::IsRun(const CardsList& cards)
{
    const auto naturals = WithoutJokers(cards).size();
    if (cards.size() < Meld::minMatchedSize || cards.size() > Meld::maxRunSize || naturals == 0 ||
        (naturals == 1 && cards.size() == 3))
        return false;
    const int last = int(cards.size()) - 1;
    for (int i = 0; i <= last; ++i) {
        // The first natural card fixes what each place must hold, so only ascending cards pass; a
        // joker fits wherever such a card exists.
        const Card expected = FindJokerValue(cards, i);
        if (expected.IsNone() || (cards[i] != expected && !cards[i].IsJoker()))
            return false;
        // Counting from an Ace works both ways, so joker, Ace, Two would otherwise pass as King,
        // Ace, Two.
        if (expected.rank == Card::Ace && i != 0 && i != last)
            return false;
        if (cards.IndexOf(cards[i]) != i) // the same joker twice
            return false;
    }
    return true;
}

bool Rummy51Melds::IsPartOfValidMeld(Card card1, Card card2)
{
    if (card1.IsJoker() || card2.IsJoker())
        return true;
    if (card1.suit != card2.suit)
        return card1.rank == card2.rank;
    return GetXRanksAway(card1, 1) == card2 || GetXRanksAway(card2, 1) == card1;
}

Card Rummy51Melds::GetXRanksAway(Card card, int ranks)
{
    // With the Ace as 1, Two minus 1 gives the Ace. King plus 1 is out of range here and becomes
    // the Ace in the second attempt, where the Ace follows the King.
    const int low = GetCardSequenceOrder(card, false) + ranks;
    if (low >= 1 && low <= Card::King)
        return {card.suit, low == 1 ? Card::Ace : Card::RankType(low)};
    const int high = card.rank + ranks;
    if (high >= Card::Two && high <= Card::Ace)
        return {card.suit, Card::RankType(high)};
    return {};
}

Card Rummy51Melds::FindJokerValue(const CardsList& run, int jokerIndex)
{
    const auto natural = std::find_if(run.begin(), run.end(), [](Card card) { return !card.IsJoker(); });
    return natural == run.end() ? Card() : GetXRanksAway(*natural, jokerIndex - int(natural - run.begin()));
}

bool Rummy51Melds::ReplaceJokers(CardsList& run, Card anchorCard, int anchorIndex)
{
    for (int i = 0; i < int(run.size()); ++i) {
        const Card card = GetXRanksAway(anchorCard, i - anchorIndex);
        if (card.IsNone())
            return false;
        if (run[i].IsJoker())
            run[i] = card;
    }
    return true;
}

int Rummy51Melds::FindMeldScore(CardsList cards, Meld::MeldType type)
{
    const CardsList naturals = WithoutJokers(cards);
    if (naturals.empty())
        return 0;
    // Jokers in a set count like its natural cards: two sevens and a joker make 21.
    if (type == Meld::SET)
        return int(cards.size()) * GetCardValue(naturals[0], GameType::Contract);

    // The player may have picked the cards in another order.
    if (const auto meld = FormMeld(cards))
        cards = *meld;
    // The natural card was picked before the cards were rearranged, so its place has to be looked
    // up anew.
    ReplaceJokers(cards, naturals[0], cards.IndexOf(naturals[0]));
    // Has to follow the replacement: in joker, Two, Three the joker is now an Ace. It was counted
    // as 11 but is worth 1 here, so the run scores 6.
    const bool beginsWithAce = cards[0].rank == Card::Ace;
    return CalcDeadwood(cards, GameType::Contract) - (beginsWithAce ? 10 : 0);
}

int Rummy51Melds::CalcMeldsPoints(const std::vector<Meld>& melds)
{
    int points = 0;
    for (const auto& meld : melds)
        points += FindMeldScore(meld, IsSet(meld) ? Meld::SET : meld.type);
    return points;
}

int Rummy51Melds::GetPenalty(Card card)
{
    return card.IsJoker() ? 25 : GetCardValue(card, GameType::Contract);
}

}
