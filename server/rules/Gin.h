#pragma once

#include "server/rules/Round.h"

// The rules that only gin has.
namespace server::gin {

int ValueOf(Card card);
int ValueOf(const Cards& deadwood);

// Checks the knock, melds and lays off for the defender in the best way, and scores the round.
Verdict Knock(Round& round, const Move& move);

}
