#pragma once

#include "engine/scene/Component.h"

namespace common {

// Offers its object to the slot machine, which opens in it, and hides it until then.
class CorvaneTargetRebinder final : public Component {
    COMPONENT(CorvaneTargetRebinder)

public:
    static Ref<SceneObject> Slot_target;

protected:
    void OnFirstFrame() override;
};

}
