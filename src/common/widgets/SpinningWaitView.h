#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/Routine.h"

namespace common {

// A wait indicator that rotates its first child in steps while it is shown.
class SpinningWaitView final : public Component {
    COMPONENT(SpinningWaitView)

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    Routine Spin();

    int m_numJumps = 8; // for a whole turn
    Ref<SceneObject> m_spinnerImage;
    float m_rotateAmount = 0; // whole degrees
    Routine m_spin;
};

}
