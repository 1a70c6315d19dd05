#pragma once

#include "engine/core/Console.h"

#include <functional>
#include <string>

namespace engine::data {

// Calls a function that writes files, on a thread of its own and in the order of these calls. On a busy disk,
// a single write can take longer than a frame. The function owns what it uses. If it throws an Error,
// `failed` gets the reason in a later frame. Until StartBackground, both are called at once.
void WriteLater(std::function<void()> write,
                std::function<void(const std::string& reason)> failed = console::Warn);

// Waits until everything has been written.
void FinishWrites();

// From now on, a crash of the program waits for the writes as well, but no longer than a second. Then it adds
// the calls that have led to it to the log, whose path is given.
void FinishWritesOnCrash(const std::string& log);

}
