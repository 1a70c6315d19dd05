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
    if (!button || !button->Object()->IsShown())
        return;
    Ref<SceneObject> topmost;
    ElementList::Current().ForEachUnder(Spot(button->Object()).screen, [&](const Element& element) {
        topmost = element.graphic->Object();
        return true;
    });
    if (NearestWith<ClickReceiver>(topmost) == button->Object())
        button->Click();
}

}
