#pragma once

#include "engine/core/Ref.h"

#include <vector>

namespace engine {

// Returns the owner of every event handler that can still be called, or null for a handler without one.
// Tests compare it over time to find subscriptions that pile up.
std::vector<const Owner*> OwnersOfSubscriptions();

// Returns the owner of every routine and task that has not ended, for the same purpose. It is null for one
// whose owner has just died.
std::vector<const Owner*> OwnersOfRoutines();

}
