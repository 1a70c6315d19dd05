#pragma once

#include "server/match/Rooms.h"

#include <optional>

namespace server {

// The lobby's rooms by their index, from the cheapest on.

// Returns the room that has the table; nullopt if the lobby doesn't list it.
std::optional<size_t> RoomOf(const Rooms& rooms, int table);
// Returns the dearest room that has a table for so many coins and this level, or the first.
size_t RoomFor(const Rooms& rooms, int64_t coins, int level);

}
