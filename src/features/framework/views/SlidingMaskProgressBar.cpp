#include "features/framework/views/SlidingMaskProgressBar.h"

namespace features::framework {

REGISTER_COMPONENT(SlidingMaskProgressBar, progressFill, emptyWidth, fullWidth, defaultSegmentFillTime,
                   minimumFill)

float SlidingMaskProgressBar::GetAnchoredPositionInProgress(float value) const
{
    return std::lerp(emptyWidth, fullWidth, std::clamp(value, 0.F, 1.F));
}

void SlidingMaskProgressBar::Setup(float width, float initialValue, std::vector<float> points)
{
    fullWidth = width;
    m_points = std::move(points);
    ++m_fills;
    motion::StopAllOf(progressFill.Get());
    progressFill->SetWidth(GetAnchoredPositionInProgress(initialValue));
}

Task<> SlidingMaskProgressBar::StartProgress(float targetValue, double segmentFillTime)
{
    const int fill = ++m_fills;
    const float target = std::max(targetValue, minimumFill);
    std::vector<float> widths;
    for (const float point : m_points)
        if (point < target && GetAnchoredPositionInProgress(point) > progressFill->Width())
            widths.push_back(GetAnchoredPositionInProgress(point));
    widths.push_back(GetAnchoredPositionInProgress(target));

    const double seconds = segmentFillTime > 0 ? segmentFillTime : defaultSegmentFillTime;
    for (size_t i = 0; i < widths.size() && fill == m_fills; ++i)
        co_await motion::Resize(progressFill, motion::Axis::X, widths[i], seconds).Ease(motion::Ease::Linear);
}

}
