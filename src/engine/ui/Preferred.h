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

// Returns the largest preferred size among the object's components, or its current size if none has one.
Vector2 PreferredSizeOf(const SceneObject& object);

}
