/*
 * Values leftover cards; the sum and the highest card both build on the value of one card under
 * the current meld mode.
 */
#include "rummy/utils/RummyHandTools.h"

namespace rummy::utils {

using namespace models;

int RummyHandTools::GetCardValue(Card card)
{
    return GetCardValue(card.Rank, CurrentMeldMode());
}

int RummyHandTools::GetCardValue(Card::RankType rank, AceRankMeldMode aceRankMeldMode)
{
    // Jokers have to be caught first, or the cap below would make them 10.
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
    // An empty list returns this default card.
    Card highest;
    for (const Card card : cards) {
        if (GetCardValue(card) >= GetCardValue(highest))
            highest = card;
    }
    return highest;
}

}
