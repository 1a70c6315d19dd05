#pragma once

#include <optional>

namespace engine::sound {

// Whether the sound server runs and has somewhere to play. Returns nullopt if it doesn't answer within half a
// second. It can hang for half a minute, and isn't asked again before that.
std::optional<bool> HasServerOutput();
bool HasSoundCard();

}
