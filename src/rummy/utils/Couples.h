#pragma once

#include "rummy/models/Cards.h"

namespace rummy::utils {

// Moves cards that nearly form a meld next to each other. The cards come sorted by rank.
void SortCouples(CardsList& leftovers);

}
