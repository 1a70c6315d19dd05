/*
 * Scales a mask's corner radius from units to its bounds on the screen, at most half the shorter
 * side.
 */
#include "engine/ui/Mask.h"

#include "engine/scene/Members.h"

namespace engine::ui {

REGISTER_COMPONENT(Mask, m_softness, m_radius, m_round)

float Mask::RadiusIn(const Rect& bounds) const
{
    const float largest = std::min(bounds.width, bounds.height) / 2;
    if (m_round)
        return largest;
    const float width = Object()->Width();
    return width > 0 && m_radius > 0 ? std::min(m_radius * bounds.width / width, largest) : 0;
}

}
