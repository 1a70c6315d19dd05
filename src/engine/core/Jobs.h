#pragma once

#include <functional>

namespace engine {

// Queues a job for the main thread. Any thread may call it. Jobs run in order, early in the next frame; a
// job that a running job posts runs in the same frame.
void Post(std::function<void()> job);

}
