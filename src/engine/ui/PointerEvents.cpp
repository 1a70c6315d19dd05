/*
 * Registers the components that templates use for pointer events, each with its connectable
 * events.
 */
#include "engine/ui/PointerEvents.h"

#include "engine/scene/Members.h"

namespace engine::ui {

REGISTER_COMPONENT(PressEvents, OnDown, OnUp)
REGISTER_COMPONENT(ClickEvents, OnClick)
REGISTER_COMPONENT(DragEvents, OnBegin, OnMove, OnEnd)
REGISTER_COMPONENT(HoverEvents, OnEnter, OnExit)

}
