#include "engine/ui/Graphic.h"

#include "engine/scene/Members.h"

namespace engine::ui {

REGISTER_COMPONENT(Graphic, m_colour, m_hit)

void Graphic::SetColour(Colour colour)
{
    const Colour before = GetColour();
    if (before == colour)
        return;
    m_colour = colour;
    if (before.r != colour.r || before.g != colour.g || before.b != colour.b)
        Redraw();
    Object()->MarkChanged();
}

void Graphic::SetAlpha(float alpha)
{
    const Colour colour = GetColour();
    SetColour({colour.r, colour.g, colour.b, alpha});
}

Rect Graphic::Extent() const
{
    return Object()->Rectangle();
}

void Graphic::Redraw()
{
    m_drawn.generation = -1;
    Object()->MarkChanged();
}

}
