/*
 * Widens a fill segment by segment, through the points given to Setup, up to a target. Setup and
 * StartProgress both raise m_fills, which stops the loop of an older task.
 */
#include "features/framework/views/SlidingMaskProgressBar.h"

namespace features::framework {

REGISTER_COMPONENT(SlidingMaskProgressBar, m_progressFill, m_emptyWidth, m_fullWidth,
                   m_defaultSegmentFillTime, m_minimumFill)

float SlidingMaskProgressBar::GetAnchoredPositionInProgress(float value) const
{
    return std::lerp(m_emptyWidth, m_fullWidth, std::clamp(value, 0.F, 1.F));
}

void SlidingMaskProgressBar::Setup(float width, float initialValue, std::vector<float> points)
{
    m_fullWidth = width;
    m_points = std::move(points);
    ++m_fills;
    motion::StopAllOf(m_progressFill.Get());
    m_progressFill->SetWidth(GetAnchoredPositionInProgress(initialValue));
}

Task<> SlidingMaskProgressBar::StartProgress(float targetValue, double segmentFillTime)
{
    const int fill = ++m_fills;
    // With a minimum of 0.05, even a target of 0 leaves a little of the bar visible.
    const float target = std::max(targetValue, m_minimumFill);
    std::vector<float> widths;
    // Points that the fill has already reached are skipped. With points 0.25, 0.5 and 0.75, a fill
    // at 0.3 goes to a target of 0.6 in two segments, by way of 0.5.
    for (const float point : m_points)
        if (point < target && GetAnchoredPositionInProgress(point) > m_progressFill->Width())
            widths.push_back(GetAnchoredPositionInProgress(point));
    widths.push_back(GetAnchoredPositionInProgress(target));

    const double seconds = segmentFillTime > 0 ? segmentFillTime : m_defaultSegmentFillTime;
    for (size_t i = 0; i < widths.size() && fill == m_fills; ++i)
        co_await motion::Resize(m_progressFill, motion::Axis::X, widths[i], seconds)
            .Ease(motion::Ease::Linear);
}

}
