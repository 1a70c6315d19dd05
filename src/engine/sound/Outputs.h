#pragma once

#include <chrono>

namespace engine::sound {

// Whether the sound server runs and has somewhere to play. Without an answer in time it counts as missing.
bool HasServerOutput(std::chrono::milliseconds patience);
bool HasSoundCard();

}
