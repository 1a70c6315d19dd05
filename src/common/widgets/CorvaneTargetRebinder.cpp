/*
 * Offers its object through one static reference, which a later instance overwrites on its first
 * frame.
 */
#include "common/widgets/CorvaneTargetRebinder.h"

#include "engine/scene/Members.h"

namespace common {

REGISTER_COMPONENT(CorvaneTargetRebinder)

Ref<SceneObject> CorvaneTargetRebinder::slotTarget;

void CorvaneTargetRebinder::OnFirstFrame()
{
    slotTarget = Object();
    Object()->SetActive(false);
}

}
