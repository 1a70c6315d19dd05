#pragma once

#include "server/match/Rooms.h"

#include <optional>

namespace server {

// The lobby's rooms by their index, from the cheapest on.

// Returns the room that has the table; nullopt if the lobby doesn't list it.
std::optional<size_t> RoomOf(const Rooms& rooms, int table);
// Return the dearest room that has a table for this level and so many coins, or for one of these vouchers;
// nullopt if there is none.
std::optional<size_t> RoomFor(const Rooms& rooms, int64_t coins, int level);
std::optional<size_t> RoomFor(const Rooms& rooms, const Json& vouchers, int level);

}
