/*
 * Keeps a progression in points and a slider that follows it, and reports checkpoints as the
 * slider passes them. Setting or adding progression first works out the slider's target, then
 * raises the new points, and then starts the fill, which moves the slider frame by frame until it
 * rests. The slider's own value event drives the checkpoint reports, so they follow the visible
 * fill and not the points. Two lists hold the checkpoints: one of those placed, in ascending
 * order, and one of those still to be reported, in descending order.
 */
#include "common/widgets/GenericProgressBar.h"

#include "engine/core/Clock.h"
#include "engine/scene/Members.h"

namespace common {

REGISTER_COMPONENT(GenericProgressBar, m_slider, OnProgressionValueChanged, OnProgressBarSliderChanged)

void GenericProgressBar::OnCreated()
{
    if (!m_slider)
        m_slider = Get<ui::Slider>();
    m_slider->OnValueChanged.Add(this, &GenericProgressBar::ValidateCheckPointAvailability);
}

// --- checkpoints

void GenericProgressBar::SetCheckpoints(std::vector<ProgressBarCheckpoint> checkpoints)
{
    ClearAllCheckpoints();
    // The sort is stable so that, of two equal values, the one given first reaches Insert first
    // and the other is dropped there.
    std::ranges::stable_sort(checkpoints, {}, &ProgressBarCheckpoint::progressBarValue);
    for (const auto& checkpoint : checkpoints)
        Insert(checkpoint, int(checkpoints.size()));
    PlaceCheckpoints();
}

void GenericProgressBar::AddNewCheckpoint(const ProgressBarCheckpoint& checkpoint)
{
    Insert(checkpoint, 1);
    PlaceCheckpoints();
}

void GenericProgressBar::Insert(ProgressBarCheckpoint checkpoint, int count)
{
    constexpr auto byValue = &ProgressBarCheckpoint::progressBarValue;
    const int32_t value = checkpoint.progressBarValue;
    const auto place = std::ranges::lower_bound(m_instantiatedCheckpoints, value, {}, byValue);
    if (place != m_instantiatedCheckpoints.end() && place->progressBarValue == value)
        return;
    // This must come before the insertions, because it fills in the view and the state, and both
    // lists store copies.
    InstantiateCheckpoint(checkpoint, count);
    m_instantiatedCheckpoints.insert(place, checkpoint);
    // Descending order keeps the next checkpoint at the back: 25 goes between 30 and 20 in 30, 20,
    // 10.
    if (checkpoint.state == ProgressBarCheckpointState::Unreached)
        m_unclaimedCheckpointsStack.insert(
            std::ranges::lower_bound(m_unclaimedCheckpointsStack, value, std::greater(), byValue),
            checkpoint);
}

void GenericProgressBar::InstantiateCheckpoint(ProgressBarCheckpoint& checkpoint, int)
{
    MakeView(checkpoint);
    checkpoint.state = ProgressBarCheckpointState::Unreached;
}

void GenericProgressBar::MakeView(ProgressBarCheckpoint& checkpoint)
{
    if (!checkpoint.prefab)
        return;
    checkpoint.checkpointGo = checkpoint.prefab->Make(Object());
    if (auto view = checkpoint.checkpointGo->Get<CheckpointView>())
        view->Initialize(checkpoint);
}

float GenericProgressBar::LocationOf(const ProgressBarCheckpoint& checkpoint) const
{
    return PartOfMaximum(float(checkpoint.progressBarValue));
}

void GenericProgressBar::PlaceCheckpoints() const
{
    // A checkpoint at 25 of 100 points, on a bar with x = -150 and a width of 300, lands at -75.
    // Until InitSlider sets a maximum, LocationOf gives 0 here, so the views wait at the left end.
    const engine::Rect bar = m_slider->Object()->Rectangle();
    for (const auto& checkpoint : m_instantiatedCheckpoints)
        if (checkpoint.checkpointGo)
            checkpoint.checkpointGo->SetLocalPosition(
                {bar.x + std::clamp(LocationOf(checkpoint), 0.F, 1.F) * bar.width, 0, 0});
}

void GenericProgressBar::ClearAllCheckpoints()
{
    for (const auto& checkpoint : m_instantiatedCheckpoints)
        engine::Destroy(checkpoint.checkpointGo);
    m_instantiatedCheckpoints.clear();
    m_unclaimedCheckpointsStack.clear();
}

const ProgressBarCheckpoint* GenericProgressBar::ClosestUpcomingCheckpoint() const
{
    // The pointer leads into the vector, so it must not be kept after a checkpoint is added,
    // reached or cleared.
    return m_unclaimedCheckpointsStack.empty() ? nullptr : &m_unclaimedCheckpointsStack.back();
}

void GenericProgressBar::ValidateCheckPointAvailability(float sliderValue)
{
    while (!m_unclaimedCheckpointsStack.empty() &&
           IsReached(m_unclaimedCheckpointsStack.back(), sliderValue)) {
        // The copy is taken and the entry removed before the event, so a handler may change the
        // checkpoints.
        const ProgressBarCheckpoint reached = m_unclaimedCheckpointsStack.back();
        m_unclaimedCheckpointsStack.pop_back();
        OnCheckpointReached.Raise(reached);
    }
}

bool GenericProgressBar::IsReached(const ProgressBarCheckpoint& checkpoint, float sliderValue) const
{
    // The margin absorbs rounding in the fraction: with a maximum of 100, a checkpoint at 20 is
    // reached once the slider stands for more than 19.1 points.
    return checkpoint.progressBarValue < double(m_maxValue) * sliderValue + 0.9;
}

// --- progression

void GenericProgressBar::SetCurrentProgressionValue(float value)
{
    m_currentProgressionValue = value;
    OnProgressionValueChanged.Raise(value);
}

void GenericProgressBar::InitSlider(float maxValue, float progression, float fillTime)
{
    if (maxValue == 0 && m_instantiatedCheckpoints.empty())
        throw ArgumentError("a bar without checkpoints needs a maximum");
    // The list is in ascending order, so its last entry has the highest value; the check above
    // makes sure there is one.
    m_maxValue = maxValue == 0 ? float(m_instantiatedCheckpoints.back().progressBarValue) : maxValue;
    m_fillTime = fillTime;
    PlaceCheckpoints();
    SetProgression(progression);
}

void GenericProgressBar::SetProgression(float value, CalculationType type, bool shouldUpdateSlider)
{
    const float target = CalculateNewSliderValue(value, type, BarFillingAction::Set);
    SetCurrentProgressionValue(GetNewProgression(value, type));
    if (shouldUpdateSlider)
        StartBarAnimation(m_fillTime, target);
}

void GenericProgressBar::AddProgression(float value, CalculationType type, bool shouldUpdateSlider)
{
    // The target has to be computed before the points change, since it adds the amount to them
    // itself: 30 + 20 of 100 gives 0.5, but afterwards it would give 0.7.
    const float target = CalculateNewSliderValue(value, type, BarFillingAction::Add);
    SetCurrentProgressionValue(m_currentProgressionValue + GetNewProgression(value, type));
    if (shouldUpdateSlider)
        StartBarAnimation(m_fillTime, target);
}

float GenericProgressBar::GetNewProgression(float value, CalculationType type) const
{
    return type == CalculationType::Relative ? value : m_maxValue * value;
}

float GenericProgressBar::CalculateNewSliderValue(float amount, CalculationType type,
                                                  BarFillingAction action) const
{
    if (type == CalculationType::Strict)
        return action == BarFillingAction::Set ? amount : m_slider->Value() + amount;
    return PartOfMaximum(action == BarFillingAction::Set ? amount : m_currentProgressionValue + amount);
}

// Checkpoints that were already reported stay off the stack either way; only SetCheckpoints or
// AddNewCheckpoint puts any on it.
void GenericProgressBar::ResetBar(bool animated)
{
    if (animated)
        SetProgression(0, CalculationType::Strict);
    else
        m_slider->SetValue(m_slider->Minimum());
}

// --- the fill

void GenericProgressBar::StartBarAnimation(float duration, float targetSliderValue)
{
    // The old routine is stopped first, or two of them would set the slider in turn.
    m_fillRoutine.Stop();
    m_target = targetSliderValue;
    m_isFilling = true;
    if (IsRunning())
        m_fillRoutine = FillBar(duration);
    else
        Rest();
}

Routine GenericProgressBar::FillBar(float duration)
{
    const float start = m_slider->Value();
    const double begin = Clock::Now();
    // A duration no longer than the slack skips the loop, and with it the division by the
    // duration.
    for (double elapsed = 0; elapsed < duration - Clock::slack; elapsed = Clock::Now() - begin) {
        m_slider->SetValue(std::lerp(start, m_target, float(elapsed / duration)));
        co_await NextFrame();
    }
    Rest();
}

void GenericProgressBar::Rest()
{
    m_isFilling = false;
    // A target within 0.01 of the maximum, or above it, ends exactly at the maximum: 0.995 becomes
    // 1.
    const bool isNearlyFull = m_slider->Maximum() - m_target <= 0.01F;
    m_slider->SetValue(isNearlyFull ? m_slider->Maximum() : m_target);
    OnProgressBarSliderChanged.Raise(m_slider->Value());
}

// Hiding the bar during its animation has ended the routine.
void GenericProgressBar::OnEnabled()
{
    // The fill does not resume; the slider jumps to the target that StartBarAnimation stored.
    if (m_isFilling)
        Rest();
}

}
