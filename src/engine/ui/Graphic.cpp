/*
 * Stores a graphic's colour and marks its cached triangles for a rebuild when red, green or blue
 * changes; a new alpha alone just marks the world as moved.
 */
#include "engine/ui/Graphic.h"

#include "engine/scene/Members.h"
#include "engine/scene/World.h"

namespace engine::ui {

REGISTER_COMPONENT(Graphic, m_colour, m_hit)

static void MarkRedrawn(const SceneObject& object)
{
    if (object.IsShown())
        World::Current().MarkMoved();
}

void Graphic::SetColour(Colour colour)
{
    // While no colour is set, one equal to the default isn't stored, so the graphic keeps
    // following DefaultColour().
    const Colour before = GetColour();
    if (before == colour)
        return;
    m_colour = colour;
    if (before.r != colour.r || before.g != colour.g || before.b != colour.b)
        Redraw();
    MarkRedrawn(*Object());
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
    MarkRedrawn(*Object());
}

}
