#pragma once

#include "cardGames/cards/CardsList.h"

namespace rummy {

// One card taken into the hand.
struct Take {
    enum ExchangeType : std::int32_t { DrawnFromDeck, TakenFromDiscardPile };

    ExchangeType exchange = DrawnFromDeck;
    bool isPlayerTurn = false;
    Card cardAdded;
    Card cardDiscarded; // the card discarded after it, if any
};

}
