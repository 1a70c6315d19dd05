#pragma once

#include "rummy/models/Meld.h"

namespace rummy::utils {

// The melds that a hand forms as the player has ordered it: only cards that lie side by side count.
// Rising runs come first, then sets, then falling runs; shorter melds within longer ones are listed too.
std::vector<models::Meld> GetNeighbourMelds(const CardsList& hand, bool aceMayFollowKing);

}
