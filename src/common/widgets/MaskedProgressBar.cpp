#include "common/widgets/MaskedProgressBar.h"

#include "engine/motion/Sequence.h"
#include "engine/scene/Members.h"

namespace common {

REGISTER_COMPONENT(MaskedProgressBar, fill, empty_xPosition, full_xPosition, defaultFillTime, minimumFill)

float MaskedProgressBar::GetAnchoredPositionInProgress(float part) const
{
    return std::lerp(empty_xPosition, full_xPosition, std::clamp(part, 0.F, 1.F));
}

void MaskedProgressBar::Setup(float initialValue, ActionsAtPoints actions)
{
    fill->SetAnchoredPosition({GetAnchoredPositionInProgress(initialValue), fill->AnchoredPosition().y});
    actionAtProgressPointList = std::move(actions);
}

void MaskedProgressBar::StartProgress(Progress progress)
{
    const float end = std::max({progress.end, progress.minimumFill, minimumFill});
    const float time = progress.fillTime == 0 ? defaultFillTime : progress.fillTime;
    const auto slideTo = [this](float part, float seconds) {
        return motion::MoveAnchored(fill, motion::Axis::X, GetAnchoredPositionInProgress(part), seconds);
    };

    motion::Sequence sequence(this);
    sequence.Delay(progress.delay);
    if (progress.onUpdate)
        sequence.EachStep(this, [this, onUpdate = std::move(progress.onUpdate)] {
            onUpdate(fill->AnchoredPosition().x / full_xPosition);
        });
    const auto segments = float(actionAtProgressPointList.size());
    for (const auto& [point, action] : actionAtProgressPointList) {
        if (point > end)
            break;
        if (point != 0)
            sequence.Append(slideTo(point, time / segments).Ease(motion::Ease::Linear));
        if (action)
            sequence.Call(this, action);
    }
    if (progress.OnLastSegmentStart)
        sequence.Call(this, std::move(progress.OnLastSegmentStart));
    sequence.Append(slideTo(end, time / std::max(segments - 1, 1.F)).Ease(progress.endEase));
    if (progress.onDone)
        sequence.Then(this, std::move(progress.onDone));
    sequence.Play();
}

}
