#pragma once

#include "rummy/rules/Cards.h"

namespace rummy {

// One card taken into the hand.
struct Take {
    enum ExchangeType : std::int32_t { DrawnFromDeck, TakenFromDiscardPile };

    ExchangeType Exchange = DrawnFromDeck;
    bool IsPlayerTurn = false;
    Card CardAdded;
    Card CardDiscarded; // the card discarded after it, if any
};

}
