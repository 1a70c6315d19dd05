#pragma once

#include "engine/scene/Component.h"

namespace common::utils {

// Offers its object to the slot machine, which opens in it, and hides it until then.
class CorvaneTargetRebinder final : public engine::Component {
    COMPONENT(CorvaneTargetRebinder)

public:
    static engine::Ref<engine::SceneObject> Slot_target;

protected:
    void OnFirstFrame() override;
};

}
