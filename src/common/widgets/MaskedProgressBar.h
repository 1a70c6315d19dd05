#pragma once

#include "engine/motion/Ease.h"
#include "engine/scene/Component.h"

#include <functional>
#include <utility>
#include <vector>

namespace common {

// Actions that run when a bar passes a fraction of its length, 0 to 1, in ascending order.
using ActionsAtPoints = std::vector<std::pair<float, std::function<void()>>>;

// A bar whose fill slides in behind a mask, and calls actions on its way.
class MaskedProgressBar : public Component {
    COMPONENT(MaskedProgressBar)

public:
    struct Progress {
        float end;                             // 0 to 1
        std::function<void(float)> onUpdate{}; // gets the filled fraction
        float delay = 0;
        float minimumFill = 0;
        float fillTime = 0; // 0: the bar's own
        motion::Ease endEase = motion::Ease::Linear;
        std::function<void()> OnLastSegmentStart{};
        std::function<void()> onDone{};
    };

    virtual void Setup(float initialValue, ActionsAtPoints actions = {}); // at once
    virtual void StartProgress(Progress progress);
    float GetAnchoredPositionInProgress(float part) const;

protected:
    Ref<SceneObject> fill;
    float empty_xPosition = 0;
    float full_xPosition = 0; // not 0
    float defaultFillTime = 5;
    float minimumFill = 0.05F;
    ActionsAtPoints actionAtProgressPointList;
};

}
