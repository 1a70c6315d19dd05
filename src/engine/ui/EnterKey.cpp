/*
 * Listens to the input's Enter event while enabled, and clicks its button if a hit test at the
 * button's centre leads back to it, so that a popup lying over the button keeps the key from it.
 */
#include "engine/ui/EnterKey.h"

#include "engine/scene/Members.h"
#include "engine/ui/Button.h"
#include "engine/ui/ElementList.h"
#include "engine/ui/Input.h"

namespace engine::ui {

REGISTER_COMPONENT(EnterKey, m_button)

void EnterKey::OnEnabled()
{
    if (const auto input = Input::Instance())
        input->OnEnter.Add(this, &EnterKey::Press);
}

void EnterKey::OnDisabled()
{
    if (const auto input = Input::Instance())
        input->OnEnter.Remove(this, &EnterKey::Press);
}

void EnterKey::PressIfInReach(const Ref<Button>& button)
{
    if (button && button->Object()->IsShown() &&
        NearestWith<ClickReceiver>(TopmostAt(Spot(button->Object()).screen)) == button->Object())
        button->Click();
}

}
