#pragma once

#include "engine/core/Geometry.h"

#include <optional>

namespace foundation {

// Calculations with rectangles, such as those of Screen::BoundsOf.
class RectExtensions {
public:
    static Rect LerpTo(const Rect& from, const Rect& to, float part);
    // Returns the smallest rectangle around both.
    static Rect Encapsulate(const Rect& one, const Rect& other);
    // Returns nullopt if they share no area.
    static std::optional<Rect> Intersects(const Rect& one, const Rect& other);
    // Returns the part of a rectangle that lies within the bounds, enlarged there to the minimum size. For a
    // rectangle outside, that is the nearest place at the edge.
    static Rect ClosestIntersectionThatMeetsConstraints(const Rect& rect, const Rect& bounds,
                                                        Vector2 minimum);

    // Moves and sizes an object so that it covers this part of the screen.
    static void SetScreenRect(SceneObject& object, const Rect& target);
};

}
