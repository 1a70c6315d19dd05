#pragma once

#include "cardGames/cards/CardsList.h"

namespace cardGames {

// The standard packs of cards: suits in their order, ranks rising within each.
class CardsListBuilder {
public:
    static CardsList FullDeckNoJokers();
    // Still 52 cards: two jokers stand in for the red Twos, and count as Spades.
    static CardsList FullDeckWithJokers();
    static CardsList SingleSuit(Card::SuitType suit);
    static CardsList ShortDeck7ToAce();
};

}
