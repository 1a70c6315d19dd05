#pragma once

#include "engine/scene/Component.h"

#include <vector>

namespace engine::motion {
class Animator;
}

namespace common::utils {

// Lets animators and new tweens run on in real time while game time stands still. In a scene it removes
// itself before the first frame.
class AnimatorsUpdateModeSwitcher final : public engine::Component {
    COMPONENT(AnimatorsUpdateModeSwitcher)

public:
    void AddAnimator(engine::Ref<engine::motion::Animator> animator);
    bool RemoveAnimator(const engine::Ref<engine::motion::Animator>& animator);
    void SetToUnscaledTimeUpdate() { SetRealTime(true); }
    void SetToScaledTimeUpdate() { SetRealTime(false); }

protected:
    void OnFirstFrame() override { Destroy(); }

private:
    void SetRealTime(bool real);

    std::vector<engine::Ref<engine::motion::Animator>> animators;
};

}
