/*
 * Holds the program's one canvas size and converts between canvas and world positions for a camera
 * that sits eyeDistance in front of depth 0. SetWindow replaces the size and passes the change on.
 * The conversions read the size at each call, so a stored result goes stale when the window
 * changes.
 */
#include "engine/scene/Screen.h"

#include "engine/render/Window.h"
#include "engine/scene/SceneObject.h"

namespace engine {

namespace {

Vector2 size{1920, 1080};
Event<> resized;

}

Vector2 Screen::Size()
{
    return size;
}
Event<>& Screen::OnResized()
{
    return resized;
}

void Screen::SetWindow(int pixelWidth, int pixelHeight)
{
    const Vector2 next = render::CanvasSize(pixelWidth, pixelHeight);
    if (next == size)
        return;
    // The size is stored before the roots and then the listeners hear of it, so their handlers
    // already read the new one.
    size = next;
    for (const auto& root : AllRoots())
        root->ScreenResized();
    resized.Raise();
}

Vector2 Screen::FromWorld(Vector3 world)
{
    // Depth 0 gives a factor of 1 and depth 1000 gives 0.5. The lower bound of 1 keeps points at
    // or behind the eye from dividing by zero or changing sign.
    const float factor = eyeDistance / std::max(eyeDistance + world.z, 1.f);
    return world.Flat() * factor + size * 0.5f;
}

Vector3 Screen::ToWorld(Vector2 screen)
{
    return Vector3(screen - size * 0.5f);
}

Rect Screen::BoundsOf(const SceneObject& object)
{
    const Rect rect = object.Rectangle();
    Vector2 low{1e9F, 1e9F}, high{-1e9F, -1e9F};
    for (Vector2 corner : {Vector2{rect.x, rect.y},
                           {rect.Right(), rect.y},
                           {rect.x, rect.Top()},
                           {rect.Right(), rect.Top()}}) {
        const Vector2 point = FromWorld(object.ToWorld(Vector3(corner)));
        low = {std::min(low.x, point.x), std::min(low.y, point.y)};
        high = {std::max(high.x, point.x), std::max(high.y, point.y)};
    }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

std::optional<Vector2> Screen::OntoPlane(const SceneObject& object, Vector2 screen)
{
    // An object with a scale of 0 has no plane, although its matrix can still be inverted.
    const Matrix& world = object.WorldMatrix();
    if (world.x == Vector3() || world.y == Vector3())
        return std::nullopt;
    // Cast a ray from the camera through the point, in the object's local space, where its plane is z = 0.
    const Matrix inverse = world.Inverse();
    const Vector3 eye = inverse * Vector3(0, 0, -eyeDistance);
    const Vector3 through = inverse * ToWorld(screen);
    const Vector3 way = through - eye;
    // A ray nearly parallel to the plane has no usable crossing. The tolerance grows with the
    // ray's length, which depends on the object's scale.
    if (std::abs(way.z) < 1e-6f * way.Length())
        return std::nullopt;
    const float part = -eye.z / way.z;
    if (part < 0)
        return std::nullopt;
    return (eye + way * part).Flat();
}

}
