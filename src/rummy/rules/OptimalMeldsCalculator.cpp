/*
 * Picks the melds that leave the least deadwood in a Rummy 51 hand, checks cards for being a set
 * or a run, and scores melds for the contract. GetOptimumMelds takes candidates from MeldBuilder,
 * lets MeldSearch choose among them and then deals out the jokers. FindNeighbourMelds keeps the
 * player's order instead and tests stretches of the hand with IsMeldValid. Checking and scoring
 * runs both rest on GetXRanksAway, which counts from a natural card to learn what each place must
 * hold. No state is kept between calls.
 */
#include "rummy/rules/OptimalMeldsCalculator.h"

#include "rummy/rules/CardComparers.h"
#include "rummy/rules/MeldBuilder.h"
#include "rummy/rules/MeldSearch.h"
#include "rummy/rules/RummyHandTools.h"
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
            // If two melds both name the small joker, the first removes it from the pool and keeps
            // it; the second finds it gone and gets the big one. The melds together must not use
            // more jokers than the hand has, or front() would read an empty list.
            if (card.IsJoker() && !jokers.Remove(card))
                card = jokers.RemoveCardsFromBeginning(1).front();
        }
    }
}

}

OptimalMeldsCalculator::OptimumMelds OptimalMeldsCalculator::GetOptimumMelds(const CardsList& hand,
                                                                             bool runOverSets)
{
    MeldSearch search;
    search.value = [](Card card) { return GetCardDeadwood(card, GameType::Contract); };
    search.anyJokerWillDo = true;
    auto [melds, deadwood] = search.Choose(hand, GetAllMeldsInHand(hand, runOverSets));
    DealOutJokers(hand.CardsBySuit(Card::Joker), melds);
    return {std::move(melds), std::min(deadwood, maxDeadwoodValue)};
}

std::vector<Meld> OptimalMeldsCalculator::GetAllMeldsInHand(const CardsList& hand, bool runOverSets)
{
    const MeldBuilder builder(hand, GameType::Contract);
    auto melds = builder.GetRuns(AceRankMeldMode::AceBoth);
    // Drops the runs that have jokers around a single natural card, whatever their length. The
    // sets are added afterwards, so this does not touch them.
    std::erase_if(melds, [](const Meld& run) { return WithoutJokers(run).size() == 1; });
    for (auto& set : builder.GetSets())
        melds.push_back(std::move(set));
    std::stable_sort(melds.begin(), melds.end(), RummyMeldsComparator{runOverSets});
    return melds;
}

std::vector<OptimalMeldsCalculator::PlacedMeld>
OptimalMeldsCalculator::FindNeighbourMelds(const CardsList& hand)
{
    // For each index: the least deadwood from there on, and the meld that has to begin there to reach it.
    const int size = int(hand.size());
    std::vector<int> deadwood(size + 1);
    std::vector<std::optional<Meld>> first(size);
    // Works from the back, so the result for every later index is known. For 5 6 7 of hearts and a
    // King, the entries from the back are 10, 17 and 23; at index 0 the 5 would make 28, but the
    // run leads on to index 3 and its 10.
    for (int start = size - 1; start >= 0; --start) {
        deadwood[start] = deadwood[start + 1] + GetCardDeadwood(hand[start], GameType::Contract);
        for (int end = start + 3; end <= size; ++end) {
            Meld meld({hand.begin() + start, hand.begin() + end}, Meld::RUN);
            if (!IsMeldValid(meld))
                break;
            // A tie goes to the meld, and as end grows, to the longer of two melds.
            if (deadwood[end] <= deadwood[start]) {
                deadwood[start] = deadwood[end];
                first[start] = std::move(meld);
            }
        }
    }

    std::vector<PlacedMeld> melds;
    // Steps over all cards of a chosen meld, so the melds cannot overlap.
    for (int start = 0; start < size; start += first[start] ? int(first[start]->size()) : 1)
        if (first[start])
            melds.push_back({start, *first[start]});
    std::ranges::stable_sort(melds, std::greater(), [](const PlacedMeld& each) { return each.meld.size(); });
    return melds;
}

std::vector<Meld> OptimalMeldsCalculator::GetMeldsUnsorted(const CardsList& hand)
{
    std::vector<Meld> melds;
    for (PlacedMeld& placed : FindNeighbourMelds(hand))
        melds.push_back(std::move(placed.meld));
    return melds;
}

int OptimalMeldsCalculator::GetCardDeadwood(Card card, GameType gameType)
{
    // The game type passed in decides what an Ace counts, not the current game that RummyHandTools
    // looks at.
    if (card.rank == Card::Ace)
        return gameType == GameType::Gin ? 1 : 11;
    return RummyHandTools::GetCardValue(card);
}

int OptimalMeldsCalculator::CalcDeadwood(const CardsList& cards, GameType gameType)
{
    int deadwood = 0;
    for (const Card card : cards)
        deadwood += GetCardDeadwood(card, gameType);
    return deadwood;
}

void OptimalMeldsCalculator::SortGinSuitRankLowToHigh(CardsList& cards, bool acesLow)
{
    SortByRuns(cards, !acesLow);
}

void OptimalMeldsCalculator::SortGinRankSuitLowToHigh(CardsList& cards, bool acesLow)
{
    const auto place = [=](Card card) { return std::pair(GetCardSequenceOrder(card, !acesLow), card.suit); };
    std::sort(cards.begin(), cards.end(), [=](Card a, Card b) { return place(a) < place(b); });
}

bool OptimalMeldsCalculator::IsMeldValid(Meld& meld)
{
    // A natural card with two jokers counts as a set; IsRun would refuse it. A run's type is left
    // alone, so the caller has to pass in a meld typed RUN.
    if (!IsSet(meld))
        return IsRun(meld);
    meld.type = Meld::SET;
    return true;
}

bool OptimalMeldsCalculator::IsSet(const CardsList& cards)
{
    if (cards.size() < Meld::minMatchedSize || cards.size() > Meld::maxSetSize)
        return false;
    const CardsList naturals = WithoutJokers(cards);
    for (int i = 0; i < int(naturals.size()); ++i) {
        // IndexOf finds the first equal card, so the second copy of a card gives an index below i:
        // hearts, spades, hearts of one rank fails at i = 2, where it returns 0.
        if (naturals[i].rank != naturals[0].rank || naturals.IndexOf(naturals[i]) != i)
            return false;
    }
    return true;
}

bool OptimalMeldsCalculator::IsRun(const CardsList& cards)
{
    const auto naturals = WithoutJokers(cards).size();
    if (cards.size() < Meld::minMatchedSize || naturals == 0 || (naturals == 1 && cards.size() == 3))
        return false;
    const int last = int(cards.size()) - 1;
    for (int i = 0; i <= last; ++i) {
        const Card expected = FindJokerValue(cards, i);
        if (expected.IsNone() || (cards[i] != expected && !cards[i].IsJoker()))
            return false;
        // Joker, Ace, Two is read as King, Ace, Two, and only this test turns it down.
        if (expected.rank == Card::Ace && i != 0 && i != last)
            return false;
        if (cards.IndexOf(cards[i]) != i) // the same joker twice
            return false;
    }
    return true;
}

bool OptimalMeldsCalculator::IsPartOfValidMeld(Card card1, Card card2)
{
    if (card1.IsJoker() || card2.IsJoker())
        return true;
    if (card1.suit != card2.suit)
        return card1.rank == card2.rank;
    // Asks in both directions, so the order of the two cards does not matter. An Ace goes with a
    // Two as well as with a King.
    return GetXRanksAway(card1, 1) == card2 || GetXRanksAway(card2, 1) == card1;
}

Card OptimalMeldsCalculator::GetXRanksAway(Card card, int ranks, AceRankMeldMode acesRank, bool addNextToAce)
{
    if (card.rank == Card::Ace && !addNextToAce)
        return {};
    // The Ace is tried as 1 first, then as the rank above the King. King plus 1 is too high for
    // the first way and gives the Ace in the second; Ace minus 1 is 0 and then the King; Queen
    // plus 3 fits neither.
    const int low = GetCardSequenceOrder(card, false) + ranks;
    if (acesRank != AceRankMeldMode::AceHigh && low >= 1 && low <= Card::King)
        return {card.suit, low == 1 ? Card::Ace : Card::RankType(low)};
    const int high = card.rank + ranks;
    if (acesRank != AceRankMeldMode::AceLow && high >= Card::Two && high <= Card::Ace)
        return {card.suit, Card::RankType(high)};
    return {};
}

Card OptimalMeldsCalculator::FindJokerValue(const CardsList& run, int jokerIndex)
{
    // In joker, 6, 7 the first natural card is at index 1, so index 0 is one rank lower, the 5.
    // Jokers alone give no card.
    const auto natural = std::find_if(run.begin(), run.end(), [](Card card) { return !card.IsJoker(); });
    return natural == run.end() ? Card() : GetXRanksAway(*natural, jokerIndex - int(natural - run.begin()));
}

bool OptimalMeldsCalculator::ReplaceJokers(CardsList& run, Card anchorCard, int anchorIndex)
{
    for (int i = 0; i < int(run.size()); ++i) {
        const Card card = GetXRanksAway(anchorCard, i - anchorIndex);
        // Jokers in front of the failing place have been replaced by then, so after false the run
        // may be half changed.
        if (card.IsNone())
            return false;
        if (run[i].IsJoker())
            run[i] = card;
    }
    return true;
}

int OptimalMeldsCalculator::FindMeldScore(CardsList cards, Meld::MeldType type)
{
    const CardsList naturals = WithoutJokers(cards);
    if (naturals.empty())
        return 0;
    if (type == Meld::SET)
        return int(cards.size()) * GetCardDeadwood(naturals[0], GameType::Contract);

    // The player may have picked it from its high end.
    if (CardsList reversed(cards.rbegin(), cards.rend()); IsRun(reversed))
        cards = std::move(reversed);
    ReplaceJokers(cards, naturals[0], cards.IndexOf(naturals[0]));
    // Looked up after the jokers are replaced, so that a joker standing for a leading Ace counts
    // too. A low Ace is worth 1, not 11: Ace, Two, Three gives 16 - 10 = 6, while Queen, King, Ace
    // stays at 31.
    const bool beginsWithAce = cards[0].rank == Card::Ace;
    return CalcDeadwood(cards, GameType::Contract) - (beginsWithAce ? 10 : 0);
}

int OptimalMeldsCalculator::CalcMeldsPoints(const std::vector<Meld>& melds)
{
    int points = 0;
    for (const auto& meld : melds)
        points += FindMeldScore(meld, IsSet(meld) ? Meld::SET : meld.type);
    return points;
}

}
