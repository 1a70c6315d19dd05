#pragma once

#include "engine/core/Routine.h"
#include "engine/scene/Component.h"

namespace common::views {

// Turns its first child in jumps for as long as it is shown, to tell the player to wait.
class SpinningWaitView final : public engine::Component {
    COMPONENT(SpinningWaitView)

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    engine::Routine Spin();

    int num_jumps = 8; // for a whole turn
    engine::Ref<engine::SceneObject> spinner_image;
    float rotate_amount = 0; // whole degrees
    engine::Routine m_spin;
};

}
