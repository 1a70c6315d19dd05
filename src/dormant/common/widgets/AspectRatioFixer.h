#pragma once

#include "engine/scene/Component.h"

#include <vector>

namespace common {

// Repositions headers on screens that are taller than 16:9.
class AspectRatioFixer final : public Component {
    COMPONENT(AspectRatioFixer)

public:
    void AdjustHeaderToAspectRatio();
    bool Is43AspectRatio() const;

protected:
    void OnCreated() override { AdjustHeaderToAspectRatio(); }

private:
    float xOffset4_3_mode = 0;
    float yOffset4_3_mode = -167;
    float xOffset16_10_mode = 0;
    float yOffset16_10_mode = -167;
    std::vector<Ref<SceneObject>> objectsToAdjust;
    float threashold = 0.02F;
};

}
