#pragma once

#include <string>

namespace server {

// Returns the features with a season of ten days and more whose grand prize is an ordinary one: it has less
// than six times the coins of any other prize, or nothing of its own.
std::string OrdinaryGrandPrizes();

}
