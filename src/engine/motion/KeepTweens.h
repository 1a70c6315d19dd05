#pragma once

#include "engine/scene/Component.h"

namespace engine::motion {

// Shields the tweens and sequences of its object and all below from motion::StopAll. A popup whose
// opening tween was stopped would stay invisible behind its dim layer.
class KeepTweens final : public Component {
    COMPONENT(KeepTweens)
};

}
