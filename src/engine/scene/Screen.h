#pragma once

#include "engine/core/Event.h"
#include "engine/core/Geometry.h"

#include <optional>

namespace engine {

class SceneObject;

// The screen in canvas units, 1920 x 1080 or larger. Screen positions count from the lower left corner,
// world positions from the centre.
class Screen {
public:
    static constexpr float eyeDistance = 1000; // from the camera to depth 0

    static Vector2 Size();
    // Follows the window's aspect ratio: a wider window adds width, a narrower one height.
    static void SetWindow(int pixelWidth, int pixelHeight);
    static Event<>& OnResized();

    static Vector2 FromWorld(Vector3 world);
    static Vector3 ToWorld(Vector2 screen); // onto the plane at depth 0
    // Returns the bounding box of an object's rectangle on the screen.
    static Rect BoundsOf(const SceneObject& object);
    // Returns where the ray through a screen point meets the object's plane, in the object's local units.
    static std::optional<Vector2> OntoPlane(const SceneObject& object, Vector2 screen);
};

}
