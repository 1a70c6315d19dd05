/*
 * Publishes its own object in a static reference on the first frame, then hides it; a later
 * instance replaces the reference.
 */
#include "common/utils/CorvaneTargetRebinder.h"

#include "engine/scene/Members.h"

namespace common::utils {

REGISTER_COMPONENT(CorvaneTargetRebinder)

engine::Ref<engine::SceneObject> CorvaneTargetRebinder::Slot_target;

void CorvaneTargetRebinder::Describe(engine::Members<CorvaneTargetRebinder>&) {}

void CorvaneTargetRebinder::OnFirstFrame()
{
    Slot_target = Object();
    Object()->SetActive(false);
}

}
