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
        std::function<void()> onLastSegmentStart{};
        std::function<void()> onDone{};
    };

    virtual void Setup(float initialValue, ActionsAtPoints actions = {}); // at once
    virtual void StartProgress(Progress progress);
    float GetAnchoredPositionInProgress(float part) const;

protected:
    Ref<SceneObject> m_fill;
    float m_emptyXPosition = 0;
    float m_fullXPosition = 0; // not 0
    float m_defaultFillTime = 5;
    float m_minimumFill = 0.05F;
    ActionsAtPoints m_actionAtProgressPointList;
};

}
