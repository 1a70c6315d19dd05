/*
 * Turns a progress value into the width of a mask and animates it as one motion sequence. Setup
 * stores the action points and the slow point that StartProgress reads, so it comes first.
 * StartProgress then appends a widening and a callback for each point passed, and a last widening
 * to the target itself.
 */
#include "common/widgets/SlidingMaskProgressBar.h"

#include "engine/scene/Members.h"

namespace common {

REGISTER_COMPONENT(SlidingMaskProgressBar, m_sliderMask, m_emptyWidth, m_fullWidth, m_defaultSegmentFillTime,
                   m_slowFillTime, m_minimumFill)

namespace {

// An epsilon that lifts a value over a boundary that it lies exactly on.
constexpr float hair = 0.00001F;

}

float SlidingMaskProgressBar::GetAnchoredPositionInProgress(float part) const
{
    // The clamp also absorbs the added epsilon, so a value of 1 gives exactly the full width.
    return std::lerp(m_emptyWidth, m_fullWidth, std::clamp(part, 0.F, 1.F));
}

float SlidingMaskProgressBar::GetLastSegmentLength(float target, int filledSegments) const
{
    // Without points the length is 0, so the last widening in StartProgress gets no time.
    if (m_actionAtProgressPointList.empty())
        return 0;
    const auto segments = float(m_actionAtProgressPointList.size());
    // Takes the points as evenly spaced from 0. With four points, two of them filled, and a target
    // of 0.4, this is (0.4 - 0.25) / 0.25 = 0.6 of a segment.
    return (target - float(filledSegments - 1) / segments) / (1 / segments);
}

void SlidingMaskProgressBar::Setup(float initialValue, ActionsAtPoints actions, float slowPoint)
{
    m_sliderMask->SetWidth(GetAnchoredPositionInProgress(initialValue + hair));
    m_actionAtProgressPointList = std::move(actions);
    m_slowAtPoint = slowPoint;
}

void SlidingMaskProgressBar::Reset()
{
    m_actionAtProgressPointList.clear();
    m_sliderMask->SetWidth(m_emptyWidth);
}

void SlidingMaskProgressBar::StartProgress(Progress progress)
{
    const float least = std::max(progress.minimumFill, m_minimumFill);
    // Lifted so that a point exactly at the end counts as passed in the loop below.
    const float end = progress.end + hair;
    const float target = std::max(end, least);
    const float segmentTime =
        progress.segmentFillTime == 0 ? m_defaultSegmentFillTime : progress.segmentFillTime;
    // The time is kept from going below 0, since GetLastSegmentLength turns negative when unevenly
    // spaced points put the target below the place it computes.
    const auto widenTo = [this](float part, float seconds) {
        return motion::Resize(m_sliderMask, motion::Axis::X, GetAnchoredPositionInProgress(part),
                              std::max(seconds, 0.F));
    };

    fillSequence = motion::Sequence(this);
    fillSequence.Delay(progress.delay);
    if (end > least && progress.onUpdate)
        fillSequence.EachStep(this, [this, onUpdate = std::move(progress.onUpdate)] {
            m_currentFill = m_sliderMask->Width() / m_fullWidth;
            onUpdate(m_currentFill);
        });

    int filled = 0;
    float previous = 0;
    for (const auto& [point, action] : m_actionAtProgressPointList) {
        // The points must be in ascending order: the first one beyond the target ends the loop.
        if (target < point)
            break;
        bool isPassed = true;
        if (point == 0) {
            // passed as the bar begins
        } else if (previous < m_slowAtPoint && point >= m_slowAtPoint) {
            // Splits the segment at the slow point. With points 0, 0.25, 0.5 and 0.75 and a slow
            // point of 0.6, the way from 0.5 to 0.6 takes 0.4 of the segment time, and the rest up
            // to 0.75 takes m_slowFillTime.
            fillSequence
                .Append(widenTo(m_slowAtPoint, segmentTime * GetLastSegmentLength(m_slowAtPoint, filled))
                            .Ease(motion::Ease::Linear))
                .Append(widenTo(point, m_slowFillTime).Ease(motion::Ease::Linear));
        } else if (point > m_currentFill) {
            fillSequence.Append(widenTo(point, segmentTime).Ease(motion::Ease::Linear));
        } else {
            // The bar was already at or past this point, so it gets neither a widening nor its
            // action.
            isPassed = false;
        }
        if (isPassed && action)
            fillSequence.Call(this, action);
        // Skipped points count too, because the lengths of later segments depend on them.
        previous = point;
        ++filled;
    }
    if (progress.onLastSegmentStart)
        fillSequence.Call(this, std::move(progress.onLastSegmentStart));
    fillSequence.Append(
        widenTo(target, segmentTime * GetLastSegmentLength(target, filled)).Ease(progress.endEase));
    if (progress.onPassingMinFill && end > least && !m_actionAtProgressPointList.empty())
        fillSequence.CallAt(least * segmentTime, this, std::move(progress.onPassingMinFill));
    if (progress.onDone)
        fillSequence.Then(this, std::move(progress.onDone));
    fillSequence.Play();
}

}
