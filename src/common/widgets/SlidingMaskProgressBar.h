#pragma once

#include "common/widgets/MaskedProgressBar.h"
#include "engine/motion/Sequence.h"

namespace common {

// A bar whose mask widens one segment after another, with one segment for each action. It can slow down at an
// important point. It is the base of the bars for stars and for season points.
class SlidingMaskProgressBar : public Component {
    COMPONENT(SlidingMaskProgressBar)

public:
    struct Progress {
        float end;                             // 0 to 1
        std::function<void(float)> onUpdate{}; // gets the filled fraction, once it exceeds the minimum
        float delay = 0;
        float minimumFill = 0;
        float segmentFillTime = 0; // 0: the bar's own
        motion::Ease endEase = motion::Ease::Linear;
        std::function<void()> onPassingMinFill{};
        std::function<void()> onLastSegmentStart{};
        std::function<void()> onDone{};
    };

    // Sets the value without animation. With a `slowAtPoint` of 0 or less the bar never slows down.
    virtual void Setup(float initialValue, ActionsAtPoints actions = {}, float slowAtPoint = -1);
    virtual void StartProgress(Progress progress);
    virtual void Reset();
    float GetAnchoredPositionInProgress(float part) const;

    motion::Sequence fillSequence; // the last one

protected:
    // Returns the remaining distance to the target, in segments.
    float GetLastSegmentLength(float target, int filledSegments) const;

    Ref<SceneObject> m_sliderMask;
    float m_emptyWidth = 0;
    float m_fullWidth = 0; // not 0
    float m_defaultSegmentFillTime = 1.1F;
    float m_slowFillTime = 0.75F;
    float m_minimumFill = 0.05F;
    ActionsAtPoints m_actionAtProgressPointList;
    float m_slowAtPoint = -1;
    float m_currentFill = 0; // as of the last update; lower points are not reported again
};

}
