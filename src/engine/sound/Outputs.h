#pragma once

#include <optional>

namespace engine::sound {

// Whether the sound server runs and has somewhere to play. Returns nullopt if it doesn't answer within half a
// second. A later call then finds the late answer, if it was yes.
std::optional<bool> HasServerOutput();
bool HasSoundCard();

}
