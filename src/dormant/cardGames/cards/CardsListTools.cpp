/*
 * Answers questions about a list of cards and filters or reorders it, keeping no state of its own.
 * The questions leave the list alone and return a card, a count or a new list, while the sorts,
 * the shuffle and the intersection change the caller's list in place. HigherRankFirst stands
 * behind the rank-first sorts and the searches for strong and weak cards, so a change to it
 * affects them together.
 */
#include "dormant/cardGames/cards/CardsListTools.h"

#include "engine/data/Random.h"

#include <algorithm>
#include <tuple>

namespace cardGames {

namespace {

// The stronger card comes first in this order, so min_element finds the highest card and
// max_element the weakest.
bool HigherRankFirst(Card a, Card b)
{
    return std::tie(a.rank, a.suit) > std::tie(b.rank, b.suit);
}

template <class Test>
CardsList Where(const CardsList& cards, Test test)
{
    CardsList found;
    std::ranges::copy_if(cards, std::back_inserter(found), test);
    return found;
}

Card Highest(const CardsList& cards)
{
    return cards.empty() ? Card() : *std::ranges::min_element(cards, HigherRankFirst);
}

}

std::int32_t CardsListTools::GetHashCode(const CardsList& cards)
{
    // Without this, an empty list would hash to 1, the start value of the product.
    if (cards.empty())
        return 0;
    std::uint32_t product = 1; // unsigned, since it may wrap
    for (const Card card : cards)
        product *= card.GetHashCode();
    return std::int32_t(product);
}

void CardsListTools::Intersect(CardsList& cards, const CardsList& other)
{
    std::erase_if(cards, [&](Card card) { return !other.Contains(card); });
}

// The card comes by value, so taking it out of the list cannot alter it before it goes back in. A
// card that is not in the list is not added.
void CardsListTools::MoveCardToBeginning(CardsList& cards, Card card)
{
    if (cards.Remove(card))
        cards.insert(cards.begin(), card);
}

void CardsListTools::Shuffle(CardsList& cards)
{
    // Swaps the last place of a front part with a drawn place, then shrinks that part by one, so a
    // settled place is not touched again.
    for (int left = int(cards.size()); left > 1; --left)
        std::swap(cards[size_t(left) - 1], cards[size_t(engine::data::Random::Shared().Next(left))]);
}

void CardsListTools::SortHighToLowRankFirst(CardsList& cards)
{
    std::ranges::sort(cards, HigherRankFirst);
}

void CardsListTools::SortHighToLowRankFirstSpadesFirst(CardsList& cards)
{
    SortHighToLowRankFirst(cards);
    // The partition must be stable, or the rank order from the sort above would be lost.
    std::ranges::stable_partition(cards, [](Card card) { return card.suit == Card::Spades; });
}

void CardsListTools::SortLowToHighSuitFirst(CardsList& cards)
{
    // Swapping a and b for the suit alone makes the suits fall while the ranks rise.
    std::ranges::sort(cards,
                      [](Card a, Card b) { return std::tie(b.suit, a.rank) < std::tie(a.suit, b.rank); });
}

CardsList CardsListTools::CardsBySuits(const CardsList& cards, std::span<const Card::SuitType> suits)
{
    CardsList found;
    for (const auto suit : suits)
        found += cards.CardsBySuit(suit);
    // This sort makes the order of the given suits irrelevant, but a suit given twice still adds
    // its cards twice.
    found.SortHighToLowSuitFirst();
    return found;
}

bool CardsListTools::HasRank(const CardsList& cards, Card::RankType rank)
{
    return std::ranges::any_of(cards, [=](Card card) { return card.rank == rank; });
}

Card CardsListTools::GetCard(const CardsList& cards, Card::RankType rank, Card::SuitType suit)
{
    return cards.Contains({suit, rank}) ? Card(suit, rank) : Card();
}

int CardsListTools::CountGreaterThan(const CardsList& cards, Card::RankType rank)
{
    return int(std::ranges::count_if(cards, [=](Card card) { return card.rank > rank; }));
}

int CardsListTools::CountLowerThan(const CardsList& cards, Card::RankType rank)
{
    return int(std::ranges::count_if(cards, [=](Card card) { return card.rank < rank; }));
}

Card CardsListTools::GetWeakest(const CardsList& cards)
{
    return cards.empty() ? Card() : *std::ranges::max_element(cards, HigherRankFirst);
}

Card CardsListTools::GetSecondWeakestCard(const CardsList& cards)
{
    CardsList others = cards;
    others.Remove(GetWeakest(cards));
    return GetWeakest(others.empty() ? cards : others);
}

Card CardsListTools::GetMediumCard(const CardsList& cards)
{
    const auto fromEight = [](Card card) { return std::abs(card.rank - Card::Eight); };
    // Of two cards equally far away, the one earlier in the list wins, such as a Nine that stands
    // before a Seven.
    const auto nearest = std::ranges::min_element(cards, {}, fromEight);
    return nearest == cards.end() ? Card() : *nearest;
}

Card CardsListTools::GetWeakestAboveRank(const CardsList& cards, Card::RankType rank)
{
    return GetWeakest(Where(cards, [=](Card card) { return card.rank > rank; }));
}

Card CardsListTools::GetStrongestBelowRank(const CardsList& cards, Card::RankType rank)
{
    return Highest(Where(cards, [=](Card card) { return card.rank < rank; }));
}

Card CardsListTools::GetStrongestBelowOrEqualRank(const CardsList& cards, Card::RankType rank)
{
    return Highest(Where(cards, [=](Card card) { return card.rank <= rank; }));
}

Card CardsListTools::GetStrongestBelowRankBelowSecondHighest(const CardsList& cards, Card::RankType rank,
                                                             bool deckHasJokers)
{
    // The limit itself is excluded. Without jokers, a rank of Ace is lowered to King, so King,
    // Queen and Ten give the Queen.
    return GetStrongestBelowRank(cards, std::min(rank, deckHasJokers ? Card::JokerSmall : Card::King));
}

std::optional<CardsList> CardsListTools::GetAllCardsAboveRank(const CardsList& cards, Card::RankType rank)
{
    CardsList above = Where(cards, [=](Card card) { return card.rank > rank; });
    // A list that is returned thus holds at least one card.
    if (above.empty())
        return std::nullopt;
    SortHighToLowRankFirst(above);
    return above;
}

}
