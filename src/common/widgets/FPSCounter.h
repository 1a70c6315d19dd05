#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/Routine.h"

namespace common {

// Shows the frame rate on its label.
class FPSCounter final : public Component {
    COMPONENT(FPSCounter)

protected:
    void OnEnabled() override { m_count = Count(); }
    void OnDisabled() override { m_count.Stop(); }

private:
    Routine Count();

    Routine m_count;
};

}
