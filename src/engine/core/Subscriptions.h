#pragma once

#include "engine/core/Ref.h"

#include <vector>

namespace engine {

// Returns the owner of every event handler that can still be called, or null for a handler without one.
// Tests compare it over time to find subscriptions that pile up.
std::vector<const Owner*> OwnersOfSubscriptions();

}
