#pragma once

#include <functional>

namespace engine {

// Hands a job to the game's thread, from any thread. Jobs run in order, early in the next frame;
// one that is posted by a running job runs in the same drain.
void Post(std::function<void()> job);

}
