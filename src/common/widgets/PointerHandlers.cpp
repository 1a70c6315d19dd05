/*
 * Describes the events of both handlers in code, under the names press, up and drag, instead of
 * listing them in the registration.
 */
#include "common/widgets/PointerHandlers.h"

#include "engine/scene/Members.h"

namespace common {

REGISTER_COMPONENT(PointerDownHandler)
REGISTER_COMPONENT(PointerUpHandler)

void PointerDownHandler::Describe(Members<PointerDownHandler>& members)
{
    members.Event("press", &PointerDownHandler::OnPress);
}

void PointerUpHandler::Describe(Members<PointerUpHandler>& members)
{
    members.Event("up", &PointerUpHandler::OnUp).Event("drag", &PointerUpHandler::OnDragEvent);
}

}
