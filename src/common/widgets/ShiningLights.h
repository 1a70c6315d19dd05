#pragma once

#include "engine/core/Enum.h"
#include "engine/scene/Component.h"
#include "engine/scene/Routine.h"

#include <vector>

namespace common {

// Bulbs around a sign, switched on and off in a pattern.
class ShiningLights final : public Component {
    COMPONENT(ShiningLights)

public:
    // Follow, DoubleFollow and QuadFollow chase one, two and four lights round the ring.
    enum class State : int32_t { Off, AllOn, Alternating, Follow, DoubleFollow, QuadFollow, Flashing };

    void SetState(State newState);

protected:
    void OnEnabled() override { SetState(m_state); }

private:
    void SwitchAll(bool on);
    Routine Alternate();
    Routine Flash();
    Routine Chase(int lit);

    float m_speed = 0.4F;                   // seconds between two changes
    std::vector<Ref<SceneObject>> m_lights; // in their order round the sign
    State m_state = State::Off;
    Routine m_currentRoutine;
};

ENUM_NAMES(ShiningLights::State, Off, AllOn, Alternating, Follow, DoubleFollow, QuadFollow, Flashing)

}
