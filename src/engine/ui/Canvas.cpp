/*
 * Stores how a canvas is sorted and hands this to the objects below it through Surround. Changes
 * to the sorting mark the object as changed.
 */
#include "engine/ui/Canvas.h"

#include "engine/scene/Members.h"

namespace engine::ui {

REGISTER_COMPONENT(Canvas, m_layer, m_order, m_override, m_hits)

void Canvas::SetLayer(Layer layer)
{
    m_layer = layer;
    Object()->MarkChanged();
}

void Canvas::SetOrder(int order)
{
    m_order = int16_t(std::clamp(order, INT16_MIN, INT16_MAX));
    Object()->MarkChanged();
}

void Canvas::SetOverrides(bool overrides)
{
    m_override = overrides;
    Object()->MarkChanged();
}

void Canvas::Surround(Surroundings& around) const
{
    // This comes before the early return, so a nested canvas without an override still decides
    // about its own hit tests.
    around.testsHits = m_hits;
    if (around.inCanvas && !m_override)
        return;
    around.inCanvas = true;
    around.order = {m_layer, m_order};
    around.group = -1;
}

}
