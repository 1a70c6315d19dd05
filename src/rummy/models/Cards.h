#pragma once

#include "cardGames/models/CardsList.h"

// Cards by their short names, for all of the rummy layer.
namespace rummy {

using cardGames::models::Card;
using cardGames::models::CardsList;

}
