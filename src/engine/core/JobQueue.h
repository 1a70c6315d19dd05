#pragma once

#include <functional>

namespace engine {

// The frame loop takes posted jobs through these.
std::function<void()> TakeJob(); // empty when there is none
void DropJobs();

}
