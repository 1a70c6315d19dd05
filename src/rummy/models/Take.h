#pragma once

#include "rummy/models/Cards.h"

namespace rummy::models {

// One card taken into the hand.
struct Take {
    enum ExchangeType : std::int32_t { DrawnFromDeck, TakenFromDiscardPile };

    ExchangeType Exchange = DrawnFromDeck;
    bool IsPlayerTurn = false;
    Card CardAdded;
    Card CardDiscarded; // the one thrown for it, if any
};

}
