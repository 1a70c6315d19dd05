#pragma once

#include "cardGames/missions/Mission.h"

namespace rummy {

// Returns the first of the rooms with the most tables where the player can advance the challenge, if any.
std::optional<int> RoomFor(const Challenge& challenge);

}
