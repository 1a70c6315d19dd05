#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/Routine.h"

#include <string>

namespace common {

// Animates up to three dots after the text of its label.
class AnimatedLoadingText final : public Component {
    COMPONENT(AnimatedLoadingText)

protected:
    void OnEnabled() override { m_run = Run(); }
    void OnDisabled() override { m_run.Stop(); }

private:
    Routine Run();

    std::string m_text;
    int m_numOfDots = 0;
    Routine m_run;
};

}
