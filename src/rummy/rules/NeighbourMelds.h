#pragma once

#include "rummy/rules/Meld.h"

namespace rummy {

// The melds that a gin hand forms as the player has ordered it: only cards that lie side by side count.
// Rising runs come first, then sets, then falling runs; shorter melds within longer ones are listed too.
std::vector<Meld> GetNeighbourMelds(const CardsList& hand);

}
