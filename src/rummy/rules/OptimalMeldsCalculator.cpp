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
            if (card.IsJoker() && !jokers.Remove(card))
                card = jokers.RemoveCardsFromBeginning(1).front();
        }
    }
}

}

OptimalMeldsCalculator::OptimumMelds OptimalMeldsCalculator::getOptimumMelds(const CardsList& hand,
                                                                             bool runOverSets)
{
    MeldSearch search;
    search.value = [](Card card) { return getCardDeadwood(card, GameType::Contract); };
    search.anyJokerWillDo = true;
    auto [melds, deadwood] = search.Choose(hand, getAllMeldsInHand(hand, runOverSets));
    DealOutJokers(hand.CardsBySuit(Card::Joker), melds);
    return {std::move(melds), std::min(deadwood, MAX_DEADWOOD_VALUE)};
}

std::vector<Meld> OptimalMeldsCalculator::getAllMeldsInHand(const CardsList& hand, bool runOverSets)
{
    const MeldBuilder builder(hand, GameType::Contract);
    auto melds = builder.GetRuns(AceRankMeldMode::AceBoth);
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
    for (int start = size - 1; start >= 0; --start) {
        deadwood[start] = deadwood[start + 1] + getCardDeadwood(hand[start], GameType::Contract);
        for (int end = start + 3; end <= size; ++end) {
            Meld meld({hand.begin() + start, hand.begin() + end}, Meld::RUN);
            if (!isMeldValid(meld))
                break;
            if (deadwood[end] <= deadwood[start]) {
                deadwood[start] = deadwood[end];
                first[start] = std::move(meld);
            }
        }
    }

    std::vector<PlacedMeld> melds;
    for (int start = 0; start < size; start += first[start] ? int(first[start]->size()) : 1)
        if (first[start])
            melds.push_back({start, *first[start]});
    std::ranges::stable_sort(melds, std::greater(), [](const PlacedMeld& each) { return each.meld.size(); });
    return melds;
}

std::vector<Meld> OptimalMeldsCalculator::getMeldsUnsorted(const CardsList& hand)
{
    std::vector<Meld> melds;
    for (PlacedMeld& placed : FindNeighbourMelds(hand))
        melds.push_back(std::move(placed.meld));
    return melds;
}

int OptimalMeldsCalculator::getCardDeadwood(Card card, GameType gameType)
{
    if (card.Rank == Card::Ace)
        return gameType == GameType::Gin ? 1 : 11;
    return RummyHandTools::GetCardValue(card);
}

int OptimalMeldsCalculator::calcDeadwood(const CardsList& cards, GameType gameType)
{
    int deadwood = 0;
    for (const Card card : cards)
        deadwood += getCardDeadwood(card, gameType);
    return deadwood;
}

void OptimalMeldsCalculator::sortGinSuitRankLowToHigh(CardsList& cards, bool acesLow)
{
    SortByRuns(cards, !acesLow);
}

void OptimalMeldsCalculator::sortGinRankSuitLowToHigh(CardsList& cards, bool acesLow)
{
    const auto place = [=](Card card) { return std::pair(GetCardSequenceOrder(card, !acesLow), card.Suit); };
    std::sort(cards.begin(), cards.end(), [=](Card a, Card b) { return place(a) < place(b); });
}

bool OptimalMeldsCalculator::isMeldValid(Meld& meld)
{
    if (!isSet(meld))
        return isRun(meld);
    meld.Type = Meld::SET;
    return true;
}

bool OptimalMeldsCalculator::isSet(const CardsList& cards)
{
    if (cards.size() < Meld::MIN_MATCHED_SIZE || cards.size() > Meld::MAX_SET_SIZE)
        return false;
    const CardsList naturals = WithoutJokers(cards);
    for (int i = 0; i < int(naturals.size()); ++i) {
        if (naturals[i].Rank != naturals[0].Rank || naturals.IndexOf(naturals[i]) != i)
            return false;
    }
    return true;
}

bool OptimalMeldsCalculator::isRun(const CardsList& cards)
{
    const auto naturals = WithoutJokers(cards).size();
    if (cards.size() < Meld::MIN_MATCHED_SIZE || naturals == 0 || (naturals == 1 && cards.size() == 3))
        return false;
    const int last = int(cards.size()) - 1;
    for (int i = 0; i <= last; ++i) {
        const Card expected = FindJokerValue(cards, i);
        if (expected.IsNone() || (cards[i] != expected && !cards[i].IsJoker()))
            return false;
        if (expected.Rank == Card::Ace && i != 0 && i != last)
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
    if (card1.Suit != card2.Suit)
        return card1.Rank == card2.Rank;
    return getXRanksAway(card1, 1) == card2 || getXRanksAway(card2, 1) == card1;
}

Card OptimalMeldsCalculator::getXRanksAway(Card card, int ranks, AceRankMeldMode acesRank, bool addNextToAce)
{
    if (card.Rank == Card::Ace && !addNextToAce)
        return {};
    const int low = GetCardSequenceOrder(card, false) + ranks;
    if (acesRank != AceRankMeldMode::AceHigh && low >= 1 && low <= Card::King)
        return {card.Suit, low == 1 ? Card::Ace : Card::RankType(low)};
    const int high = card.Rank + ranks;
    if (acesRank != AceRankMeldMode::AceLow && high >= Card::Two && high <= Card::Ace)
        return {card.Suit, Card::RankType(high)};
    return {};
}

Card OptimalMeldsCalculator::FindJokerValue(const CardsList& run, int jokerIndex)
{
    const auto natural = std::find_if(run.begin(), run.end(), [](Card card) { return !card.IsJoker(); });
    return natural == run.end() ? Card() : getXRanksAway(*natural, jokerIndex - int(natural - run.begin()));
}

bool OptimalMeldsCalculator::replaceJokers(CardsList& run, Card anchorCard, int anchorIndex)
{
    for (int i = 0; i < int(run.size()); ++i) {
        const Card card = getXRanksAway(anchorCard, i - anchorIndex);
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
        return int(cards.size()) * getCardDeadwood(naturals[0], GameType::Contract);

    // The player may have picked it from its high end.
    if (CardsList reversed(cards.rbegin(), cards.rend()); isRun(reversed))
        cards = std::move(reversed);
    replaceJokers(cards, naturals[0], cards.IndexOf(naturals[0]));
    const bool beginsWithAce = cards[0].Rank == Card::Ace;
    return calcDeadwood(cards, GameType::Contract) - (beginsWithAce ? 10 : 0);
}

int OptimalMeldsCalculator::calcMeldsPoints(const std::vector<Meld>& melds)
{
    int points = 0;
    for (const auto& meld : melds)
        points += FindMeldScore(meld, isSet(meld) ? Meld::SET : meld.Type);
    return points;
}

}
