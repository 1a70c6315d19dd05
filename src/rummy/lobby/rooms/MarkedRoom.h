#pragma once

#include "cardGames/lobby/MetaType.h"

#include <optional>

namespace rummy {

// Returns the room with the most tables that carry the feature's mark and are open to the player, if any.
std::optional<int> RoomWithMarks(MetaType feature);

}
