#pragma once

#include "engine/core/Routine.h"
#include "engine/scene/Component.h"

namespace common {

// Shows the frame rate on its label.
class FPS_Counter final : public Component {
    COMPONENT(FPS_Counter)

protected:
    void OnEnabled() override { m_count = Count(); }
    void OnDisabled() override { m_count.Stop(); }

private:
    Routine Count();

    Routine m_count;
};

}
