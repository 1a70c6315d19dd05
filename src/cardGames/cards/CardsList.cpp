#include "cardGames/cards/CardsList.h"

#include "engine/core/Error.h"
#include "engine/data/Random.h"

#include <algorithm>
#include <functional>
#include <tuple>

namespace cardGames {

using engine::data::Random;

namespace {

char UpperCase(char letter)
{
    return letter >= 'a' && letter <= 'z' ? char(letter - 'a' + 'A') : letter;
}

bool HigherRankFirst(Card a, Card b)
{
    return std::tie(a.rank, a.suit) > std::tie(b.rank, b.suit);
}

template <class Test>
CardsList Where(const CardsList& cards, Test test)
{
    CardsList found;
    std::copy_if(cards.begin(), cards.end(), std::back_inserter(found), test);
    return found;
}

Card Highest(const CardsList& cards)
{
    return cards.empty() ? Card() : *std::min_element(cards.begin(), cards.end(), HigherRankFirst);
}

}

void CardsList::SetCards(std::string_view codes)
{
    if (codes.size() % 2 != 0)
        throw Error("cardStrs string does not consists of pairs of chars");
    clear();
    reserve(codes.size() / 2);
    for (std::size_t i = 0; i < codes.size(); i += 2) {
        const char code[] = {codes[i], UpperCase(codes[i + 1])};
        emplace_back(std::string_view(code, 2));
    }
}

void CardsList::SetCards(std::span<const std::string> codes)
{
    clear();
    for (std::string code : codes) {
        if (code.size() != 2)
            throw Error("cardStrs params string is not 2");
        code[0] = UpperCase(code[0]);
        emplace_back(code);
    }
}

std::string CardsList::ToString() const
{
    std::string text;
    for (const Card card : *this)
        text += card.ToString();
    return text;
}

std::int32_t CardsList::GetHashCode() const
{
    if (empty())
        return 0;
    std::uint32_t product = 1; // unsigned, since it may wrap
    for (const Card card : *this)
        product *= card.GetHashCode();
    return std::int32_t(product);
}

int CardsList::IndexOf(Card card) const
{
    const auto found = std::find(begin(), end(), card);
    return found == end() ? -1 : int(found - begin());
}

bool CardsList::Remove(Card card)
{
    const auto found = std::find(begin(), end(), card);
    if (found == end())
        return false;
    erase(found);
    return true;
}

void CardsList::RemoveSomeCards(const std::vector<Card>& cards)
{
    for (const Card card : cards)
        Remove(card);
}

void CardsList::Intersect(const CardsList& other)
{
    std::erase_if(*this, [&](Card card) { return !other.Contains(card); });
}

CardsList& CardsList::operator+=(const std::vector<Card>& cards)
{
    insert(end(), cards.begin(), cards.end());
    return *this;
}

void CardsList::MoveCardToBeginning(Card card)
{
    if (Remove(card))
        insert(begin(), card);
}

void CardsList::MoveCardToEnd(Card card)
{
    if (Remove(card))
        push_back(card);
}

CardsList CardsList::RemoveCardsFromEnd(int count)
{
    const auto first = end() - std::clamp(count, 0, int(size()));
    CardsList taken(first, end());
    std::reverse(taken.begin(), taken.end());
    erase(first, end());
    return taken;
}

CardsList CardsList::RemoveCardsFromBeginning(int count)
{
    const auto last = begin() + std::clamp(count, 0, int(size()));
    CardsList taken(begin(), last);
    erase(begin(), last);
    return taken;
}

void CardsList::SortHighToLowSuitFirst()
{
    std::sort(begin(), end(),
              [](Card a, Card b) { return std::tie(a.suit, a.rank) > std::tie(b.suit, b.rank); });
}

void CardsList::SortHighToLowRankFirst()
{
    std::sort(begin(), end(), HigherRankFirst);
}

void CardsList::SortHighToLowRankFirstSpadesFirst()
{
    SortHighToLowRankFirst();
    std::stable_partition(begin(), end(), [](Card card) { return card.suit == Card::Spades; });
}

void CardsList::SortLowToHighSuitFirst()
{
    std::sort(begin(), end(),
              [](Card a, Card b) { return std::tie(b.suit, a.rank) < std::tie(a.suit, b.rank); });
}

void CardsList::Shuffle()
{
    for (int left = int(size()); left > 1; --left)
        std::swap((*this)[size_t(left) - 1], (*this)[size_t(Random::Shared().Next(left))]);
}

CardsList CardsList::CardsBySuit(Card::SuitType suit) const
{
    return Where(*this, [=](Card card) { return card.suit == suit; });
}

CardsList CardsList::CardsBySuits(std::span<const Card::SuitType> suits) const
{
    CardsList cards;
    for (const auto suit : suits)
        cards += CardsBySuit(suit);
    cards.SortHighToLowSuitFirst();
    return cards;
}

bool CardsList::HasRank(Card::RankType rank) const
{
    return std::any_of(begin(), end(), [=](Card card) { return card.rank == rank; });
}

Card CardsList::GetCard(Card::RankType rank, Card::SuitType suit) const
{
    return Contains({suit, rank}) ? Card(suit, rank) : Card();
}

int CardsList::CountGreaterThan(Card::RankType rank) const
{
    return int(std::count_if(begin(), end(), [=](Card card) { return card.rank > rank; }));
}

int CardsList::CountLowerThan(Card::RankType rank) const
{
    return int(std::count_if(begin(), end(), [=](Card card) { return card.rank < rank; }));
}

int CardsList::CountSuit(Card::SuitType suit) const
{
    return int(CardsBySuit(suit).size());
}

Card CardsList::GetWeakest() const
{
    return empty() ? Card() : *std::max_element(begin(), end(), HigherRankFirst);
}

Card CardsList::GetSecondWeakestCard() const
{
    CardsList others = *this;
    others.Remove(GetWeakest());
    return others.empty() ? GetWeakest() : others.GetWeakest();
}

Card CardsList::GetMediumCard() const
{
    const auto fromEight = [](Card card) { return std::abs(card.rank - Card::Eight); };
    const auto nearest =
        std::min_element(begin(), end(), [&](Card a, Card b) { return fromEight(a) < fromEight(b); });
    return nearest == end() ? Card() : *nearest;
}

Card CardsList::GetWeakestAboveRank(Card::RankType rank) const
{
    return Where(*this, [=](Card card) { return card.rank > rank; }).GetWeakest();
}

Card CardsList::GetStrongestBelowRank(Card::RankType rank) const
{
    return Highest(Where(*this, [=](Card card) { return card.rank < rank; }));
}

Card CardsList::GetStrongestBelowOrEqualRank(Card::RankType rank) const
{
    return Highest(Where(*this, [=](Card card) { return card.rank <= rank; }));
}

Card CardsList::GetStrongestBelowRankBelowSecondHighest(Card::RankType rank, bool deckHasJokers) const
{
    return GetStrongestBelowRank(std::min(rank, deckHasJokers ? Card::JokerSmall : Card::King));
}

std::optional<CardsList> CardsList::GetAllCardsAboveRank(Card::RankType rank) const
{
    CardsList above = Where(*this, [=](Card card) { return card.rank > rank; });
    if (above.empty())
        return std::nullopt;
    above.SortHighToLowRankFirst();
    return above;
}

}
