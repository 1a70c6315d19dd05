#include "dormant/common/widgets/AspectRatioFixer.h"

#include "engine/scene/Members.h"
#include "engine/scene/Screen.h"

#include <cmath>

namespace common {

REGISTER_COMPONENT(AspectRatioFixer, xOffset4_3_mode, yOffset4_3_mode, xOffset16_10_mode, yOffset16_10_mode,
                   objectsToAdjust, threashold)

namespace {

bool IsNear(float width, float height, float tolerance)
{
    const Vector2 screen = engine::Screen::Size();
    return std::abs(screen.x / screen.y - width / height) <= tolerance;
}

}

bool AspectRatioFixer::Is43AspectRatio() const
{
    return IsNear(4, 3, threashold);
}

void AspectRatioFixer::AdjustHeaderToAspectRatio()
{
    Vector2 offset;
    if (Is43AspectRatio())
        offset = {xOffset4_3_mode, yOffset4_3_mode};
    else if (IsNear(16, 10, threashold))
        offset = {xOffset16_10_mode, yOffset16_10_mode};
    for (const auto& object : objectsToAdjust)
        object->SetAnchoredPosition(object->AnchoredPosition() + offset);
}

}
