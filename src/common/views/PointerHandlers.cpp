/*
 * Gives the events of the two pointer components names, so that handlers can be attached by name
 * as well as from code.
 */
#include "common/views/PointerHandlers.h"

#include "engine/scene/Members.h"

namespace common::views {

REGISTER_COMPONENT(PointerDownHandler)
REGISTER_COMPONENT(PointerUpHandler)

void PointerDownHandler::Describe(engine::Members<PointerDownHandler>& members)
{
    members.Event("press", &PointerDownHandler::OnPress);
}

void PointerUpHandler::Describe(engine::Members<PointerUpHandler>& members)
{
    members.Event("up", &PointerUpHandler::OnUp).Event("drag", &PointerUpHandler::OnDragEvent);
}

}
