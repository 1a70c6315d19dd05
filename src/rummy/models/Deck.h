#pragma once

#include "rummy/models/Cards.h"

namespace rummy::models {

// A card list that stands for a deck.
class Deck : public CardsList {
public:
    using CardsList::CardsList;
};

}
