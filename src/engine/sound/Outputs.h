#pragma once

#include <optional>

namespace engine::sound {

// Whether the sound server runs and has somewhere to play. Returns nullopt if it doesn't answer within half a
// second. It can hang for half a minute; the next calls then return its answer without waiting.
std::optional<bool> HasServerOutput();
bool HasSoundCard();

}
