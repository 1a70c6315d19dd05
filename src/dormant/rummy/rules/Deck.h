#pragma once

#include "cardGames/cards/CardsList.h"

namespace rummy {

// A card list that represents a deck.
class Deck : public CardsList {
public:
    using CardsList::CardsList;
};

}
