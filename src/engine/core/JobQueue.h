#pragma once

#include <functional>

namespace engine {

// The frame loop's side of posted jobs.
std::function<void()> TakeJob(); // empty when there is none
void DropJobs();

}
