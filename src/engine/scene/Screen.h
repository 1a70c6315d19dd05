#pragma once

#include "engine/core/Event.h"
#include "engine/core/Geometry.h"

#include <optional>

namespace engine {

class SceneObject;

// The screen in canvas units: 1920 x 1080 or larger. What the game calls screen pixels is a canvas
// unit counted from the lower left corner; world places count from the middle.
class Screen {
public:
    static constexpr float EyeDistance = 1000; // things shrink with depth, seen from here

    static Vector2 Size();
    // From the window's shape: a wider one gets more width, a narrower one more height.
    static void SetWindow(int pixelWidth, int pixelHeight);
    static Event<>& OnResized();

    static Vector2 FromWorld(Vector3 world);
    static Vector3 ToWorld(Vector2 screen); // onto the plane at depth 0
    // Of an object's rectangle as it stands there: around its corners if it is turned.
    static Rect BoundsOf(const SceneObject& object);
    // Where the line of sight through a screen point meets the object's plane, in its own units.
    static std::optional<Vector2> OntoPlane(const SceneObject& object, Vector2 screen);
};

}
