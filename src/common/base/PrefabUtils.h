#pragma once

#include "engine/scene/SceneObject.h"

namespace common {

class PrefabUtils {
public:
    // Stops the animators below the object and hides the particles, hidden objects included.
    static void DisableAnimations(SceneObject& node);
};

}
