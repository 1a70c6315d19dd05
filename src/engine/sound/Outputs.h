#pragma once

#include <optional>

namespace engine::sound {

// Whether the sound server runs and has somewhere to play. It can hang for half a minute, so a first question
// waits half a second for the answer, and later ones ask for the same answer without waiting.
std::optional<bool> HasServerOutput();
bool HasSoundCard();

}
