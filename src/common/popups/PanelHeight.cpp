/*
 * Makes a panel taller by the height that its text lacks. The template's sizes are recorded in
 * OnFieldsSet before Arrange changes the panel, so repeated arranging does not add up.
 */
#include "common/popups/PanelHeight.h"

#include "engine/scene/Members.h"
#include "engine/scene/Screen.h"
#include "engine/ui/LabelBase.h"

namespace common {

REGISTER_COMPONENT(PanelHeight, m_text)

void PanelHeight::OnFieldsSet()
{
    m_height = Object()->Height();
    m_room = m_text->Object()->Height();
}

void PanelHeight::Arrange()
{
    constexpr float roomAround = 100;
    // A panel of 500 with room for 200 becomes 560 for a text of 260, and stays at 500 for a
    // shorter text, before the screen's limit applies.
    const float wanted = m_height + std::max(0.0F, m_text->PreferredHeight() - m_room);
    Object()->SetHeight(std::min(wanted, engine::Screen::Size().y - roomAround));
}

bool PanelHeight::Heeds(const SceneObject& object) const
{
    return m_text && m_text->Object() == &object;
}

}
