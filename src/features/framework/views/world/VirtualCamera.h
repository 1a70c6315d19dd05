#pragma once

#include "engine/scene/Component.h"

namespace features::framework {

// One of the framings of a world that its BaseFeatureCameraView can show. The position of its object is the
// centre.
class VirtualCamera final : public Component {
    COMPONENT(VirtualCamera)

public:
    // Half of the height that it frames, in units of the world. At 540 the world has its own size.
    float orthographicSize = 540;

    // Nothing outside this area is shown, if it is large enough.
    const Ref<SceneObject>& Bounds() const { return m_bounds; }

    // Takes one step towards the object that it follows, or jumps there.
    void Follow(bool jumps);

private:
    Ref<SceneObject> m_follow;
    Ref<SceneObject> m_bounds;
    double m_damping = 0.2; // how many seconds it lags behind
};

}
