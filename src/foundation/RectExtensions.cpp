/*
 * Rectangle arithmetic on a low corner plus a size. Most functions work on the edges and let
 * Between turn two corners back into a rectangle; SetScreenRect applies a result to an object.
 */
#include "foundation/RectExtensions.h"

#include "engine/scene/Screen.h"

namespace foundation {

using engine::Screen;

namespace {

Rect Between(Vector2 low, Vector2 high)
{
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

}

Rect RectExtensions::LerpTo(const Rect& from, const Rect& to, float part)
{
    return {std::lerp(from.x, to.x, part), std::lerp(from.y, to.y, part),
            std::lerp(from.width, to.width, part), std::lerp(from.height, to.height, part)};
}

Rect RectExtensions::Encapsulate(const Rect& one, const Rect& other)
{
    return Between({std::min(one.x, other.x), std::min(one.y, other.y)},
                   {std::max(one.Right(), other.Right()), std::max(one.Top(), other.Top())});
}

std::optional<Rect> RectExtensions::Intersects(const Rect& one, const Rect& other)
{
    // Rectangles that lie apart give a negative size: 0 to 10 and 20 to 30 share 10 - 20 = -10.
    // Touching ones give 0, and neither counts as shared.
    const Rect shared = Between({std::max(one.x, other.x), std::max(one.y, other.y)},
                                {std::min(one.Right(), other.Right()), std::min(one.Top(), other.Top())});
    return shared.width > 0 && shared.height > 0 ? std::optional(shared) : std::nullopt;
}

Rect RectExtensions::ClosestIntersectionThatMeetsConstraints(const Rect& rect, const Rect& bounds,
                                                             Vector2 minimum)
{
    const Rect part = Intersects(rect, bounds).value_or(Rect{rect.x, rect.y, 0, 0});
    // The bounds have the last word over the minimum, which also keeps the upper limit of the
    // clamp below from falling under its lower one. With bounds 0 to 100 and minimum 20, a
    // rectangle from 90 to 120 shares 90 to 100, is widened to 20 and moves back to 80.
    const float width = std::min(std::max(part.width, minimum.x), bounds.width);
    const float height = std::min(std::max(part.height, minimum.y), bounds.height);
    return {std::clamp(part.x, bounds.x, bounds.Right() - width),
            std::clamp(part.y, bounds.y, bounds.Top() - height), width, height};
}

void RectExtensions::SetScreenRect(SceneObject& object, const Rect& target)
{
    // An object without extent can't be scaled by a ratio, which would divide by zero.
    if (object.Width() <= 0 || object.Height() <= 0)
        object.SetSize({1, 1});
    const Vector2 now = Screen::BoundsOf(object).Size();
    object.SetSize(object.Size() * Vector2{target.width / now.x, target.height / now.y});
    // Measured again after resizing, because the centre may have shifted with the new size.
    const Vector2 centre = Screen::BoundsOf(object).Centre();
    object.SetPosition(object.Position() + Screen::ToWorld(target.Centre()) - Screen::ToWorld(centre));
}

}
