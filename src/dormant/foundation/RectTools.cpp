/*
 * Compares, converts and cuts rectangles, and uses such calculations to place and size scene
 * objects. The y axis points up, so Top() is the larger y. RectTools works on plain values, while
 * RectTransformTools reads an object's rectangle, converts it between local, world and screen
 * coordinates and writes back size, anchors or position. Several of those methods measure first
 * and change afterwards, so their steps can't be swapped freely.
 */
#include "dormant/foundation/RectTools.h"

#include "engine/scene/Screen.h"
#include "foundation/RectExtensions.h"

namespace foundation {

using engine::Screen;

namespace {

bool IsNear(float one, float other, float tolerance)
{
    return std::abs(one - other) <= tolerance;
}

// Expects low to be the lower left corner; otherwise width or height turns negative.
Rect Between(Vector2 low, Vector2 high)
{
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

}

// Two opposite corners are enough for upright rectangles. As the right and top edges don't count,
// a rectangle doesn't contain itself.
bool RectTools::Contains(const Rect& outer, const Rect& inner)
{
    return outer.Contains({inner.x, inner.y}) && outer.Contains({inner.Right(), inner.Top()});
}

// All four edges count here, so a rectangle covers itself even with a tolerance of 0. A positive
// tolerance lets the inner one stick out by that much on each side.
bool RectTools::Covers(const Rect& outer, const Rect& inner, float tolerance)
{
    return inner.x >= outer.x - tolerance && inner.y >= outer.y - tolerance &&
           inner.Right() <= outer.Right() + tolerance && inner.Top() <= outer.Top() + tolerance;
}

bool RectTools::Approximately(const Rect& one, const Rect& other, float tolerance)
{
    return IsNear(one.x, other.x, tolerance) && IsNear(one.y, other.y, tolerance) &&
           IsNear(one.width, other.width, tolerance) && IsNear(one.height, other.height, tolerance);
}

std::array<Vector2, 4> RectTools::GetCorners(const Rect& rect)
{
    return {{{rect.x, rect.y}, {rect.x, rect.Top()}, {rect.Right(), rect.Top()}, {rect.Right(), rect.y}}};
}

// A corner sets two flags: the lower left one gives left and bottom.
RectTools::Edges RectTools::GetEdges(const Rect& rect, Vector2 point, float tolerance)
{
    return {.left = IsNear(point.x, rect.x, tolerance),
            .top = IsNear(point.y, rect.Top(), tolerance),
            .right = IsNear(point.x, rect.Right(), tolerance),
            .bottom = IsNear(point.y, rect.y, tolerance)};
}

Rect RectTools::InViewportCoordinatesOf(const Rect& rect, const Rect& viewport)
{
    // An empty viewport would mean a division by zero, so the whole unit rectangle stands in.
    if (viewport.width <= 0 || viewport.height <= 0)
        return {0, 0, 1, 1};
    // With a viewport at (100, 0) of 400 x 200, a rectangle at (200, 50) of 100 x 100 becomes
    // (0.25, 0.25, 0.25, 0.5).
    return {(rect.x - viewport.x) / viewport.width, (rect.y - viewport.y) / viewport.height,
            rect.width / viewport.width, rect.height / viewport.height};
}

std::optional<float> RectTools::GetAspect(const Rect& rect)
{
    return rect.height > 0 ? std::optional(rect.width / rect.height) : std::nullopt;
}

// Width and height mustn't be negative, since std::clamp needs its lower limit not to exceed the
// upper one.
Vector2 RectTools::Clamp(const Rect& rect, Vector2 point)
{
    return {std::clamp(point.x, rect.x, rect.Right()), std::clamp(point.y, rect.y, rect.Top())};
}

// Cuts off what lies beyond each edge in turn.
std::optional<std::array<Vector2, 2>> RectTools::IntersectsLine(const Rect& rect, Vector2 from, Vector2 to)
{
    const Vector2 way = to - from;
    float begin = 0;
    float end = 1;
    // Each pair holds how far the line moves towards the outside of an edge, and how far inside
    // that edge it starts. A negative distance means that it starts outside.
    const std::pair<float, float> edges[] = {{-way.x, from.x - rect.x},
                                             {way.x, rect.Right() - from.x},
                                             {-way.y, from.y - rect.y},
                                             {way.y, rect.Top() - from.y}};
    for (const auto& [outwards, distance] : edges) {
        // A line parallel to the edge can't cross it, so starting outside settles the matter.
        // Starting inside leaves begin and end alone and avoids dividing by zero.
        if (outwards == 0 && distance < 0)
            return std::nullopt;
        // Moving inwards raises begin, and moving outwards lowers end. From (-5, 5) to (15, 5)
        // through a 10 x 10 rectangle at the origin, the left edge gives begin = -5 / -20 = 0.25
        // and the right one end = 15 / 20 = 0.75, which leaves (0, 5) to (10, 5).
        if (outwards < 0)
            begin = std::max(begin, distance / outwards);
        else if (outwards > 0)
            end = std::min(end, distance / outwards);
    }
    // Equal values still count: a line that just touches a corner yields the same point twice.
    if (begin > end)
        return std::nullopt;
    return {{from + way * begin, from + way * end}};
}

RectTools::Adjustment RectTools::AdjustmentOf(const Rect& rect, const Rect& bounds, Vector2 minimum)
{
    const auto part = RectExtensions::Intersects(rect, bounds);
    // An overlap that meets the minimum needs no adjustment. With a minimum of 50 x 50 and an
    // overlap 30 wide, bounds of 200 x 200 give Adjusted, and bounds 40 wide give TooSmall.
    if (part && part->width >= minimum.x && part->height >= minimum.y)
        return Adjustment::None;
    return bounds.width >= minimum.x && bounds.height >= minimum.y ? Adjustment::Adjusted
                                                                   : Adjustment::TooSmall;
}

// --- objects

void RectTransformTools::ScaleBy(SceneObject& object, Vector2 factor, bool adjustAnchoredPosition)
{
    object.SetSize(object.Size() * factor);
    if (adjustAnchoredPosition)
        object.SetAnchoredPosition(object.AnchoredPosition() * factor);
}

// One factor for both axes keeps the proportions. The object needs a height other than zero on the
// screen.
void RectTransformTools::ScaleToScreenHeight(SceneObject& object, float height)
{
    const float factor = height / Screen::BoundsOf(object).height;
    ScaleBy(object, {factor, factor}, true);
}

void RectTransformTools::ScaleToWorldHeight(SceneObject& object, float height)
{
    const float factor = height / (object.Height() * object.Scale().y);
    ScaleBy(object, {factor, factor}, true);
}

void RectTransformTools::SetAnchorsWithCurrentScreenRect(SceneObject& object, Vector2 anchorMin,
                                                         Vector2 anchorMax)
{
    // Measured before the anchors change, because new anchors can move or resize the object.
    const Rect before = Screen::BoundsOf(object);
    object.SetAnchors(anchorMin, anchorMax);
    RectExtensions::SetScreenRect(object, before);
}

void RectTransformTools::BecomeParentAndDriverOf(SceneObject& object, SceneObject& target)
{
    // The object takes the target's place while the target is still where it was. After that the
    // target hangs on its new parent by anchors at opposite corners and zero offsets, and so
    // follows its size.
    RectExtensions::SetScreenRect(object, Screen::BoundsOf(target));
    target.SetParent(&object);
    target.SetAnchors({0, 0}, {1, 1});
    target.SetOffsetMin({});
    target.SetOffsetMax({});
}

void RectTransformTools::FillSpaceOf(SceneObject& object, const SceneObject& other)
{
    const Rect place = InverseTransformRect(object, other);
    object.SetSize(place.Size());
    // Read again after the resize, which may have moved the lower left corner. If the corner
    // should be at x = -50 and is now at -30, the object shifts by -20.
    const Rect now = object.Rectangle();
    object.SetAnchoredPosition(object.AnchoredPosition() + Vector2{place.x - now.x, place.y - now.y});
}

Rect RectTransformTools::InverseTransformRect(const SceneObject& object, const SceneObject& other)
{
    const Rect rect = other.Rectangle();
    // The corner passes through world coordinates into the object's own; width and height are
    // carried over unchanged.
    const Vector3 corner = object.ToLocal(other.ToWorld({rect.x, rect.y}));
    return {corner.x, corner.y, rect.width, rect.height};
}

std::optional<Rect> RectTransformTools::TransformScreenRect(const SceneObject& object, const Rect& screen)
{
    const auto low = Screen::OntoPlane(object, {screen.x, screen.y});
    const auto high = Screen::OntoPlane(object, {screen.Right(), screen.Top()});
    // A corner of the screen part may have no point on the object's plane, and then there is no
    // rectangle to return.
    if (!low || !high)
        return std::nullopt;
    return Between(object.ToWorld(Vector3(*low)).Flat(), object.ToWorld(Vector3(*high)).Flat());
}

std::array<Vector2, 4> RectTransformTools::GetWorldCorners(const SceneObject& object)
{
    auto corners = RectTools::GetCorners(object.Rectangle());
    for (Vector2& corner : corners)
        corner = object.ToWorld(Vector3(corner)).Flat();
    return corners;
}

Vector3 RectTransformTools::GetSpriteBoundsPosition(const SceneObject& object, Vector2 place)
{
    const Rect rect = object.Rectangle();
    // Half the size leads from the centre to an edge: for 200 x 100 around the origin, (0, -1)
    // gives the local point (0, -50).
    return object.ToWorld(Vector3(rect.Centre() + rect.Size() * place * 0.5F));
}

}
