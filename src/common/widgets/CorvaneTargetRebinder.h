#pragma once

#include "engine/scene/Component.h"

namespace common {

// Registers its object as the container in which the slot machine opens, and hides it until then.
class CorvaneTargetRebinder final : public Component {
    COMPONENT(CorvaneTargetRebinder)

public:
    static Ref<SceneObject> slotTarget;

protected:
    void OnFirstFrame() override;
};

}
