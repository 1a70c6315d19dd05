#pragma once

#include "engine/scene/Component.h"

namespace features::framework {

// A bar that fills in segments, which end at given points. Each takes the same time, whatever its length.
class SlidingMaskProgressBar : public Component {
    COMPONENT(SlidingMaskProgressBar)

public:
    // The points are in ascending order, from 0 to 1.
    void Setup(float fullWidth, float initialValue, std::vector<float> points);
    // Without a segment time the bar uses its own. A newer task replaces an older one, which then ends.
    Task<> StartProgress(float targetValue, double segmentFillTime = 0);

    float GetAnchoredPositionInProgress(float value) const; // the width of the fill

private:
    Ref<SceneObject> m_progressFill;
    float m_emptyWidth = 0; // at which nothing is visible
    float m_fullWidth = 0;
    double m_defaultSegmentFillTime = 1.1;
    float m_minimumFill = 0.05F;
    std::vector<float> m_points;
    int m_fills = 0;
};

}
