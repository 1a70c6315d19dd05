#pragma once

namespace engine::sound {

// Whether the sound server runs and has somewhere to play.
bool HasServerOutput();
bool HasSoundCard();

}
