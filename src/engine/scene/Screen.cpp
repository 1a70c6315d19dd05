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
    size = next;
    for (const auto& root : AllRoots())
        root->ScreenResized();
    resized.Raise();
}

Vector2 Screen::FromWorld(Vector3 world)
{
    const float factor = EyeDistance / std::max(EyeDistance + world.z, 1.f);
    return world.Flat() * factor + size * 0.5f;
}

Vector3 Screen::ToWorld(Vector2 screen)
{
    return Vector3(screen - size * 0.5f);
}

std::optional<Vector2> Screen::OntoPlane(const SceneObject& object, Vector2 screen)
{
    // What is scaled to nothing has no plane, though its matrix can still be turned round.
    const Matrix& world = object.WorldMatrix();
    if (world.x == Vector3() || world.y == Vector3())
        return std::nullopt;
    // From the eye through the point; solved in the object's own space, where its plane is z = 0.
    const Matrix inverse = object.WorldMatrix().Inverse();
    const Vector3 eye = inverse * Vector3(0, 0, -EyeDistance);
    const Vector3 through = inverse * ToWorld(screen);
    const Vector3 way = through - eye;
    if (std::abs(way.z) < 1e-6f * way.Length())
        return std::nullopt;
    const float part = -eye.z / way.z;
    if (part < 0)
        return std::nullopt;
    return (eye + way * part).Flat();
}

}
