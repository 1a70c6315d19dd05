#pragma once

#include "engine/core/Geometry.h"

namespace engine {
class SceneObject;
}

namespace engine::ui {

// Implemented by components that know how large their object should be.
class Preferred {
public:
    virtual ~Preferred() = default;
    virtual Vector2 PreferredSize() const = 0;
};

// The largest that any component of the object asks for; its present size if none does.
Vector2 PreferredSizeOf(const SceneObject& object);

}
