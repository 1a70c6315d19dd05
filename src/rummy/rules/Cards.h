#pragma once

#include "cardGames/cards/CardsList.h"

// Cards by their short names, for all of the rummy layer.
namespace rummy {

}
