#pragma once

#include "cardGames/cards/CardsList.h"

namespace cardGames {

// The standard packs of cards: suits in their order, ranks rising within each. Tests deal from them.
class CardsListBuilder {
public:
    static CardsList FullDeckNoJokers() { return FourSuits(Card::Two); }
    // This also has 52 cards: two jokers, which count as Spades, replace the red Twos.
    static CardsList FullDeckWithJokers()
    {
        CardsList cards;
        AddRanks(cards, Card::Clubs, Card::Two, Card::Ace);
        AddRanks(cards, Card::Diamonds, Card::Three, Card::Ace);
        AddRanks(cards, Card::Hearts, Card::Three, Card::Ace);
        AddRanks(cards, Card::Spades, Card::Two, Card::JokerBig);
        return cards;
    }
    static CardsList SingleSuit(Card::SuitType suit)
    {
        CardsList cards;
        AddRanks(cards, suit, Card::Two, Card::Ace);
        return cards;
    }
    static CardsList ShortDeck7ToAce() { return FourSuits(Card::Seven); }

private:
    static void AddRanks(CardsList& cards, Card::SuitType suit, Card::RankType lowest, Card::RankType highest)
    {
        for (int rank = lowest; rank <= highest; ++rank)
            cards.emplace_back(suit, Card::RankType(rank));
    }
    static CardsList FourSuits(Card::RankType lowest)
    {
        CardsList cards;
        for (const auto suit : {Card::Clubs, Card::Diamonds, Card::Hearts, Card::Spades})
            AddRanks(cards, suit, lowest, Card::Ace);
        return cards;
    }
};

}
