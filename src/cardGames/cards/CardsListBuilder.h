#pragma once

#include "cardGames/cards/CardsList.h"

namespace cardGames {

// The standard packs of cards: suits in their order, ranks rising within each.
class CardsListBuilder {
public:
    static CardsList FullDeckNoJokers();
    // This also has 52 cards: two jokers, which count as Spades, replace the red Twos.
    static CardsList FullDeckWithJokers();
    static CardsList SingleSuit(Card::SuitType suit);
    static CardsList ShortDeck7ToAce();
};

}
