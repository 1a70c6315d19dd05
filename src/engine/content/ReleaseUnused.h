#pragma once

#include "engine/core/Event.h"

namespace engine::content {

// Frees templates, clips, sprites and pictures that nothing holds any more. Called at scene changes
// and after large popups.
void ReleaseUnused();

// For those who keep things made from these, such as the renderer.
Event<>& OnReleased();

}
