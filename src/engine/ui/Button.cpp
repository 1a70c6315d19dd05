#include "engine/ui/Button.h"

#include "engine/scene/Members.h"

namespace engine::ui {

REGISTER_COMPONENT(Button)

void Button::Describe(Members<Button>& members)
{
    members.Event("click", &Button::OnClick).Operation("Click", &Button::Click);
}

void Button::Click()
{
    if (!IsUsable())
        return;
    const Ref<Button> self = this;
    OnClick.Raise();
    if (self)
        OnClicked();
}

void Button::OnPointerClick(const PointerEventPointer& event)
{
    if (event->button == 0)
        Click();
}

}
