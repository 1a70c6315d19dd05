/*
 * Turns a fraction of the bar into a horizontal position of the fill. Setup places the fill and
 * stores the actions; StartProgress then builds a sequence of slides with the actions between
 * them, and plays it. The actions stay stored, so a later start goes through them again.
 */
#include "common/widgets/MaskedProgressBar.h"

#include "engine/motion/Sequence.h"
#include "engine/scene/Members.h"

namespace common {

REGISTER_COMPONENT(MaskedProgressBar, m_fill, m_emptyXPosition, m_fullXPosition, m_defaultFillTime,
                   m_minimumFill)

float MaskedProgressBar::GetAnchoredPositionInProgress(float part) const
{
    return std::lerp(m_emptyXPosition, m_fullXPosition, std::clamp(part, 0.F, 1.F));
}

void MaskedProgressBar::Setup(float initialValue, ActionsAtPoints actions)
{
    m_fill->SetAnchoredPosition({GetAnchoredPositionInProgress(initialValue), m_fill->AnchoredPosition().y});
    m_actionAtProgressPointList = std::move(actions);
}

void MaskedProgressBar::StartProgress(Progress progress)
{
    // The larger of the two minimums wins over a small end: 0.02 becomes 0.05 with the default
    // m_minimumFill.
    const float end = std::max({progress.end, progress.minimumFill, m_minimumFill});
    const float time = progress.fillTime == 0 ? m_defaultFillTime : progress.fillTime;
    const auto slideTo = [this](float part, float seconds) {
        return motion::MoveAnchored(m_fill, motion::Axis::X, GetAnchoredPositionInProgress(part), seconds);
    };

    motion::Sequence sequence(this);
    sequence.Delay(progress.delay);
    if (progress.onUpdate)
        sequence.EachStep(this, [this, onUpdate = std::move(progress.onUpdate)] {
            onUpdate(m_fill->AnchoredPosition().x / m_fullXPosition);
        });
    const auto segments = float(m_actionAtProgressPointList.size());
    for (const auto& [point, action] : m_actionAtProgressPointList) {
        // Stopping here relies on the ascending order; actions beyond the end do not run.
        if (point > end)
            break;
        // A point at 0 needs no slide, so its action runs as soon as the delay is over.
        if (point != 0)
            sequence.Append(slideTo(point, time / segments).Ease(motion::Ease::Linear));
        if (action)
            sequence.Call(this, action);
    }
    if (progress.onLastSegmentStart)
        sequence.Call(this, std::move(progress.onLastSegmentStart));
    // Without points this slide takes the whole time, as the divisor is kept at 1 or more.
    sequence.Append(slideTo(end, time / std::max(segments - 1, 1.F)).Ease(progress.endEase));
    if (progress.onDone)
        sequence.Then(this, std::move(progress.onDone));
    sequence.Play();
}

}
