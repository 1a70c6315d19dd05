#pragma once

#include "foundation/Addition.h"

#include <string>

namespace foundation {

// Servers with this addition keep what a player has not collected or opened by the end of a season.
extern const Addition leftovers;

// Tells the player that a season has ended, and what is kept if the server keeps it.
std::string TellEndOfSeason(std::string end,
                            const std::string& kept = "\nPrizes that you haven't collected are still yours.");

}
