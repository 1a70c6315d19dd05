/*
 * Registers the two pointer handlers with their events, which the header raises inline.
 */
#include "dormant/common/widgets/PointerHandlers.h"

#include "engine/scene/Members.h"

namespace common {

REGISTER_COMPONENT(PointerDownHandler, OnPress)
REGISTER_COMPONENT(PointerUpHandler, OnUp, OnDragEvent)

}
