#pragma once

#include "engine/scene/Component.h"

#include <vector>

namespace engine::motion {
class Animator;
}

namespace common {

// Lets animators and new tweens run in real time while game time is paused. In a scene it removes itself
// before the first frame.
class AnimatorsUpdateModeSwitcher final : public Component {
    COMPONENT(AnimatorsUpdateModeSwitcher)

public:
    void AddAnimator(Ref<motion::Animator> animator);
    bool RemoveAnimator(const Ref<motion::Animator>& animator);
    void SetToUnscaledTimeUpdate() { SetRealTime(true); }
    void SetToScaledTimeUpdate() { SetRealTime(false); }

protected:
    void OnFirstFrame() override { Destroy(); }

private:
    void SetRealTime(bool real);

    std::vector<Ref<motion::Animator>> m_animators;
};

}
