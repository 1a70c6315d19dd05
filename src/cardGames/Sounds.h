#pragma once

#include "engine/core/Enum.h"

#include <functional>

namespace cardGames {

// The sounds that balances and bars ask for.
enum class Sound { XPUpdate, Coins_Trail, Coins_Balance };
ENUM_NAMES(Sound, XPUpdate, Coins_Trail, Coins_Balance)

// Who runs the sounds sets it. Until then it is still.
extern std::function<void(Sound)> PlaySound;

}
