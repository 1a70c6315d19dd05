/*
 * Holds the offsets for two screen shapes and applies them when the component is created.
 */
#pragma once

#include "engine/scene/Component.h"

#include <vector>

namespace common {

// Repositions headers on screens that are taller than 16:9.
class AspectRatioFixer final : public Component {
    COMPONENT(AspectRatioFixer)

public:
    // Adds to the current positions, so a call after OnCreated moves the objects a second time.
    void AdjustHeaderToAspectRatio();
    bool Is43AspectRatio() const;

protected:
    void OnCreated() override { AdjustHeaderToAspectRatio(); }

private:
    float m_xOffset4x3Mode = 0;
    float m_yOffset4x3Mode = -167;
    float m_xOffset16x10Mode = 0;
    float m_yOffset16x10Mode = -167;
    std::vector<Ref<SceneObject>> m_objectsToAdjust;
    // The largest difference between two ratios that still counts as a match.
    float m_threshold = 0.02F;
};

}
