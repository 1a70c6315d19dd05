/*
 * Shifts a list of objects by an offset chosen for 4:3 or 16:10 screens, comparing the screen's
 * ratio with both.
 */
#include "dormant/common/widgets/AspectRatioFixer.h"

#include "engine/scene/Members.h"
#include "engine/scene/Screen.h"

#include <cmath>

namespace common {

REGISTER_COMPONENT(AspectRatioFixer, m_xOffset4x3Mode, m_yOffset4x3Mode, m_xOffset16x10Mode,
                   m_yOffset16x10Mode, m_objectsToAdjust, m_threshold)

namespace {

bool IsNear(float width, float height, float tolerance)
{
    const Vector2 screen = engine::Screen::Size();
    // The ratio is width by height: 1024 x 768 gives 1.333 and matches 4:3, while 1920 x 1080
    // gives 1.778, which is 0.178 away from 16:10.
    return std::abs(screen.x / screen.y - width / height) <= tolerance;
}

}

bool AspectRatioFixer::Is43AspectRatio() const
{
    return IsNear(4, 3, m_threshold);
}

void AspectRatioFixer::AdjustHeaderToAspectRatio()
{
    Vector2 offset;
    // A threshold above 0.133 would let a screen match both shapes; 4:3 would then win.
    if (Is43AspectRatio())
        offset = {m_xOffset4x3Mode, m_yOffset4x3Mode};
    else if (IsNear(16, 10, m_threshold))
        offset = {m_xOffset16x10Mode, m_yOffset16x10Mode};
    for (const auto& object : m_objectsToAdjust)
        object->SetAnchoredPosition(object->AnchoredPosition() + offset);
}

}
