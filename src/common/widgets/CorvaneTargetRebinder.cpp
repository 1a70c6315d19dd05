#include "common/widgets/CorvaneTargetRebinder.h"

#include "engine/scene/Members.h"

namespace common {

REGISTER_COMPONENT(CorvaneTargetRebinder)

Ref<SceneObject> CorvaneTargetRebinder::Slot_target;

void CorvaneTargetRebinder::OnFirstFrame()
{
    Slot_target = Object();
    Object()->SetActive(false);
}

}
