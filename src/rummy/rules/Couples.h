#pragma once

#include "cardGames/cards/CardsList.h"

namespace rummy {

// Moves cards that nearly form a meld next to each other. The cards come sorted by rank.
void SortCouples(CardsList& leftovers);

}
