/*
 * Activates the object in m_overObject when the pointer enters the tab and deactivates it when the
 * pointer leaves; a click only writes the tab's name to the log.
 */
#include "common/widgets/ButtonsOverViewTabs.h"

#include "common/base/Log.h"
#include "engine/scene/Members.h"

namespace common {

using ui::PointerEventPointer;

REGISTER_COMPONENT(ButtonsOverViewTabs, m_overObject)

void ButtonsOverViewTabs::OnPointerEnter(const PointerEventPointer&)
{
    m_overObject->SetActive(true);
}

void ButtonsOverViewTabs::OnPointerExit(const PointerEventPointer&)
{
    m_overObject->SetActive(false);
}

void ButtonsOverViewTabs::OnPointerClick(const PointerEventPointer&)
{
    Log("The tab " + Object()->Name() + " was clicked");
}

}
