#pragma once

#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "engine/scene/Routine.h"

namespace common {

// Reports the horizontal speed of its object.
class VelocityObserver final : public Component {
    COMPONENT(VelocityObserver)

public:
    Event<float> OnSpeedUpdated; // units per second, from whole units

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    static constexpr double interval = 0.1; // seconds of real time

    int Place() const { return int(Object()->LocalPosition().x); }
    Routine Observe();

    int m_lastXPos = 0;
    Routine m_observe;
};

}
