/*
 * Starts the hook with a function that does nothing, since calling an empty std::function would
 * throw.
 */
#include "cardGames/Sounds.h"

namespace cardGames {

std::function<void(Sound)> PlaySound = [](Sound) {};

}
