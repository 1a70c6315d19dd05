#pragma once

#include "engine/scene/Component.h"

#include <functional>

namespace common {

// Notifies code that a clip has ended: the clip's last call is OnAnimationDone.
class AnimationCallback final : public Component {
    COMPONENT(AnimationCallback)

public:
    std::function<void()> callback;

    void Init(std::function<void()> done) { callback = std::move(done); }
    void OnAnimationDone();
};

}
