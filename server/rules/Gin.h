#pragma once

#include "server/rules/Round.h"

// The rules that only gin has.
namespace server::gin {

int ValueOf(Card card);
int ValueOf(const Cards& deadwood);

// A player may hold a run in any order. Returns the cards in one in which they are a meld.
std::optional<Cards> InMeldOrder(const Cards& cards);

// Checks the knock, melds and lays off for the defender in the best way, and scores the round.
Verdict Knock(Round& round, const Move& move);

}
