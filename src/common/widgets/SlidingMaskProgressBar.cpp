#include "common/widgets/SlidingMaskProgressBar.h"

#include "engine/scene/Members.h"

namespace common {

REGISTER_COMPONENT(SlidingMaskProgressBar, sliderMask, emptyWidth, fullWidth, defaultSegmentFillTime,
                   slowFillTime, minimumFill)

namespace {

// An epsilon that lifts a value over a boundary that it lies exactly on.
constexpr float hair = 0.00001F;

}

float SlidingMaskProgressBar::GetAnchoredPositionInProgress(float part) const
{
    return std::lerp(emptyWidth, fullWidth, std::clamp(part, 0.F, 1.F));
}

float SlidingMaskProgressBar::GetLastSegmentLength(float target, int filledSegments) const
{
    if (actionAtProgressPointList.empty())
        return 0;
    const auto segments = float(actionAtProgressPointList.size());
    return (target - float(filledSegments - 1) / segments) / (1 / segments);
}

void SlidingMaskProgressBar::Setup(float initialValue, ActionsAtPoints actions, float slowPoint)
{
    sliderMask->SetWidth(GetAnchoredPositionInProgress(initialValue + hair));
    actionAtProgressPointList = std::move(actions);
    slowAtPoint = slowPoint;
}

void SlidingMaskProgressBar::Reset()
{
    actionAtProgressPointList.clear();
    sliderMask->SetWidth(emptyWidth);
}

void SlidingMaskProgressBar::StartProgress(Progress progress)
{
    const float least = std::max(progress.minimumFill, minimumFill);
    const float end = progress.end + hair;
    const float target = std::max(end, least);
    const float segmentTime =
        progress.segmentFillTime == 0 ? defaultSegmentFillTime : progress.segmentFillTime;
    const auto widenTo = [this](float part, float seconds) {
        return motion::Resize(sliderMask, motion::Axis::X, GetAnchoredPositionInProgress(part),
                              std::max(seconds, 0.F));
    };

    FillSequence = motion::Sequence(this);
    FillSequence.Delay(progress.delay);
    if (end > least && progress.onUpdate)
        FillSequence.EachStep(this, [this, onUpdate = std::move(progress.onUpdate)] {
            currentfill = sliderMask->Width() / fullWidth;
            onUpdate(currentfill);
        });

    int filled = 0;
    float previous = 0;
    for (const auto& [point, action] : actionAtProgressPointList) {
        if (target < point)
            break;
        bool isPassed = true;
        if (point == 0) {
            // passed as the bar begins
        } else if (previous < slowAtPoint && point >= slowAtPoint) {
            FillSequence
                .Append(widenTo(slowAtPoint, segmentTime * GetLastSegmentLength(slowAtPoint, filled))
                            .Ease(motion::Ease::Linear))
                .Append(widenTo(point, slowFillTime).Ease(motion::Ease::Linear));
        } else if (point > currentfill) {
            FillSequence.Append(widenTo(point, segmentTime).Ease(motion::Ease::Linear));
        } else {
            isPassed = false;
        }
        if (isPassed && action)
            FillSequence.Call(this, action);
        previous = point;
        ++filled;
    }
    if (progress.OnLastSegmentStart)
        FillSequence.Call(this, std::move(progress.OnLastSegmentStart));
    FillSequence.Append(
        widenTo(target, segmentTime * GetLastSegmentLength(target, filled)).Ease(progress.endEase));
    if (progress.OnPassingMinFill && end > least && !actionAtProgressPointList.empty())
        FillSequence.CallAt(least * segmentTime, this, std::move(progress.OnPassingMinFill));
    if (progress.onDone)
        FillSequence.Then(this, std::move(progress.onDone));
    FillSequence.Play();
}

}
