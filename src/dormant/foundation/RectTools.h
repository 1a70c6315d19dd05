#pragma once

#include "engine/core/Geometry.h"

#include <array>
#include <optional>

namespace foundation {

// Further calculations with rectangles.
class RectTools {
public:
    struct Edges {
        bool left = false;
        bool top = false;
        bool right = false;
        bool bottom = false;

        friend bool operator==(const Edges&, const Edges&) = default;
    };
    // How a rectangle had to change to fit into its bounds with a minimum size.
    enum class Adjustment { None, Adjusted, TooSmall };

    static bool Contains(const Rect& outer, const Rect& inner); // without the edges at the right and the top
    static bool Covers(const Rect& outer, const Rect& inner, float tolerance);
    static bool Approximately(const Rect& one, const Rect& other, float tolerance);
    // The lower left, upper left, upper right and lower right one.
    static std::array<Vector2, 4> GetCorners(const Rect& rect);
    static Edges GetEdges(const Rect& rect, Vector2 point,
                          float tolerance = 1e-5F); // on which the point lies
    static bool IsOnEdge(const Rect& rect, Vector2 point, float tolerance)
    {
        return GetEdges(rect, point, tolerance) != Edges();
    }
    // Returns the rectangle in fractions of the other one.
    static Rect InViewportCoordinatesOf(const Rect& rect, const Rect& viewport);
    static std::optional<float> GetAspect(const Rect& rect); // nullopt without a height
    static Vector2 Clamp(const Rect& rect, Vector2 point);
    // Returns the part of a line that lies in the rectangle.
    static std::optional<std::array<Vector2, 2>> IntersectsLine(const Rect& rect, Vector2 from, Vector2 to);
    // How RectExtensions::ClosestIntersectionThatMeetsConstraints has changed a rectangle.
    static Adjustment AdjustmentOf(const Rect& rect, const Rect& bounds, Vector2 minimum);
};

// Moves and sizes one object by another one, or by a part of the screen.
class RectTransformTools {
public:
    // Keeps the anchors. The object's position can grow with it.
    static void ScaleBy(SceneObject& object, Vector2 factor, bool adjustAnchoredPosition);
    static void ScaleToScreenHeight(SceneObject& object, float height);
    static void ScaleToWorldHeight(SceneObject& object, float height);
    // The object stays where it is on the screen.
    static void SetAnchorsWithCurrentScreenRect(SceneObject& object, Vector2 anchorMin, Vector2 anchorMax);
    // Takes the place of the target, which becomes a child that fills it.
    static void BecomeParentAndDriverOf(SceneObject& object, SceneObject& target);
    static void FillSpaceOf(SceneObject& object, const SceneObject& other);
    static void FillParentSpace(SceneObject& object) { FillSpaceOf(object, *object.Parent()); }
    // Returns the rectangle of the other object in local units of the first.
    static Rect InverseTransformRect(const SceneObject& object, const SceneObject& other);
    // Returns the world rectangle on the object's plane behind a part of the screen.
    static std::optional<Rect> TransformScreenRect(const SceneObject& object, const Rect& screen);
    static std::array<Vector2, 4> GetWorldCorners(const SceneObject& object); // in the order of GetCorners
    // Returns the world position of a corner, an edge or the middle: (1, 1) is the upper right corner, and
    // (0, -1) the middle of the lower edge.
    static Vector3 GetSpriteBoundsPosition(const SceneObject& object, Vector2 place);
};

}
