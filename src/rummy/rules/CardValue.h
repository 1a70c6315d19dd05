#pragma once

#include "cardGames/cards/CardsList.h"
#include "rummy/rules/GameType.h"

namespace rummy {

// Returns what a card is worth: its rank, 10 for a court card, 15 for a joker, and for an Ace 1 in gin and 11
// in Rummy 51.
int GetCardValue(Card card, GameType game);

// Returns the deadwood of cards that lie in no meld: what they are worth together.
int CalcDeadwood(const CardsList& cards, GameType game);

}
