#include "engine/ui/PointerEvents.h"

#include "engine/scene/Members.h"

namespace engine::ui {

REGISTER_COMPONENT(PressEvents)
REGISTER_COMPONENT(ClickEvents)
REGISTER_COMPONENT(DragEvents)
REGISTER_COMPONENT(HoverEvents)

void PressEvents::Describe(Members<PressEvents>& members)
{
    members.Event("down", &PressEvents::OnDown).Event("up", &PressEvents::OnUp);
}

void ClickEvents::Describe(Members<ClickEvents>& members)
{
    members.Event("click", &ClickEvents::OnClick);
}

void DragEvents::Describe(Members<DragEvents>& members)
{
    members.Event("begin", &DragEvents::OnBegin)
        .Event("drag", &DragEvents::OnMove)
        .Event("end", &DragEvents::OnEnd);
}

void HoverEvents::Describe(Members<HoverEvents>& members)
{
    members.Event("enter", &HoverEvents::OnEnter).Event("exit", &HoverEvents::OnExit);
}

}
