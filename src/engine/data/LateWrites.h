#pragma once

#include <functional>

namespace engine::data {

// Calls a function that writes files, on a thread of its own and in the order of these calls. On a busy disk,
// a single write can take longer than a frame. The function owns what it uses, and an Error that it throws is
// logged. Until StartBackground it is called at once.
void WriteLater(std::function<void()> write);

// Waits until everything has been written.
void FinishWrites();

// From now on, a crash of the program waits for the writes as well, but no longer than a second.
void FinishWritesOnCrash();

}
