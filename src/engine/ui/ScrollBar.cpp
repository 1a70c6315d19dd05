/*
 * Sizes the knob to the visible fraction, but at least 0.08, and hides the bar's children when
 * everything is visible.
 */
#include "engine/ui/ScrollBar.h"

#include "engine/scene/Members.h"

namespace engine::ui {

namespace {

constexpr float shortestKnob = 0.08F;

}

REGISTER_COMPONENT(ScrollBar)

void ScrollBar::SetPart(float part)
{
    part = std::clamp(part, shortestKnob, 1.F);
    for (const auto& child : Object()->Children())
        child->SetActive(part < 1);
    if (std::exchange(m_part, part) != part)
        Place();
}

}
