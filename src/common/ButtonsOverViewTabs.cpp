/*
 * Switches m_over_object on when the pointer enters the tab and off when it leaves.
 */
#include "common/ButtonsOverViewTabs.h"

#include "common/Log.h"
#include "engine/scene/Members.h"

namespace common {

using engine::ui::PointerEventPointer;

REGISTER_COMPONENT(ButtonsOverViewTabs)

void ButtonsOverViewTabs::Describe(engine::Members<ButtonsOverViewTabs>& members)
{
    members.Field("m_over_object", &ButtonsOverViewTabs::m_over_object);
}

void ButtonsOverViewTabs::OnPointerEnter(const PointerEventPointer&)
{
    m_over_object->SetActive(true);
}

void ButtonsOverViewTabs::OnPointerExit(const PointerEventPointer&)
{
    m_over_object->SetActive(false);
}

// A click leaves the hover state alone: it neither shows nor hides the object.
void ButtonsOverViewTabs::OnPointerClick(const PointerEventPointer&)
{
    Log("OnPointerClick tab");
}

}
