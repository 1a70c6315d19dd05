#pragma once

#include "engine/data/Random.h"

namespace server {

// Returns a source whose first number below the limit is known, for a test that needs a certain outcome:
//     server.Access([](World& world) { world.random = BeginningWith(0, 5); });
inline engine::data::Random BeginningWith(int number, int limit)
{
    uint64_t seed = 0;
    while (engine::data::Random(seed).Next(limit) != number)
        ++seed;
    return engine::data::Random(seed);
}

}
