#pragma once

#include "engine/core/Event.h"

namespace engine::ui {

// Frees the templates, clips, sprites and textures that are no longer referenced. It is called at scene
// changes and after large popups.
void ReleaseUnused();

// Raised for classes that cache data derived from these assets, such as the renderer.
Event<>& OnReleased();

}
