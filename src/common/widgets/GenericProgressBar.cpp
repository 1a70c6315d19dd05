#include "common/widgets/GenericProgressBar.h"

#include "engine/core/Clock.h"
#include "engine/scene/Members.h"

namespace common {

REGISTER_COMPONENT(GenericProgressBar, _slider, onProgressionValueChanged, onProgressbarSliderChanged)

void GenericProgressBar::OnCreated()
{
    if (!_slider)
        _slider = Get<ui::Slider>();
    _slider->OnValueChanged.Add(this, &GenericProgressBar::ValidateCheckPointAvailability);
}

// --- checkpoints

void GenericProgressBar::SetCheckpoints(std::vector<ProgressBarCheckpoint> checkpoints)
{
    ClearAllCheckpoints();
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
    const auto place = std::ranges::lower_bound(_instantiatedCheckpoints, value, {}, byValue);
    if (place != _instantiatedCheckpoints.end() && place->progressBarValue == value)
        return;
    InstantiateCheckpoint(checkpoint, count);
    _instantiatedCheckpoints.insert(place, checkpoint);
    if (checkpoint.state == ProgressBarCheckpointState::Unreached)
        _unclaimedCheckpointsStack.insert(
            std::ranges::lower_bound(_unclaimedCheckpointsStack, value, std::greater(), byValue), checkpoint);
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
    const engine::Rect bar = _slider->Object()->Rectangle();
    for (const auto& checkpoint : _instantiatedCheckpoints)
        if (checkpoint.checkpointGo)
            checkpoint.checkpointGo->SetLocalPosition(
                {bar.x + std::clamp(LocationOf(checkpoint), 0.F, 1.F) * bar.width, 0, 0});
}

void GenericProgressBar::ClearAllCheckpoints()
{
    for (const auto& checkpoint : _instantiatedCheckpoints)
        engine::Destroy(checkpoint.checkpointGo);
    _instantiatedCheckpoints.clear();
    _unclaimedCheckpointsStack.clear();
}

const ProgressBarCheckpoint* GenericProgressBar::ClosestUpcomingCheckpoint() const
{
    return _unclaimedCheckpointsStack.empty() ? nullptr : &_unclaimedCheckpointsStack.back();
}

void GenericProgressBar::ValidateCheckPointAvailability(float sliderValue)
{
    while (!_unclaimedCheckpointsStack.empty() && IsReached(_unclaimedCheckpointsStack.back(), sliderValue)) {
        const ProgressBarCheckpoint reached = _unclaimedCheckpointsStack.back();
        _unclaimedCheckpointsStack.pop_back();
        onCheckpointReached.Raise(reached);
    }
}

bool GenericProgressBar::IsReached(const ProgressBarCheckpoint& checkpoint, float sliderValue) const
{
    return checkpoint.progressBarValue < double(_maxValue) * sliderValue + 0.9;
}

// --- progression

void GenericProgressBar::SetCurrentProgressionValue(float value)
{
    _currentProgressionValue = value;
    onProgressionValueChanged.Raise(value);
}

void GenericProgressBar::InitSlider(float maxValue, float progression, float fillTime)
{
    if (maxValue == 0 && _instantiatedCheckpoints.empty())
        throw ArgumentError("a bar without checkpoints needs a maximum");
    _maxValue = maxValue == 0 ? float(_instantiatedCheckpoints.back().progressBarValue) : maxValue;
    _fillTime = fillTime;
    PlaceCheckpoints();
    SetProgression(progression);
}

void GenericProgressBar::SetProgression(float value, CalculationType type, bool shouldUpdateSlider)
{
    const float target = CalculateNewSliderValue(value, type, BarFillingAction::Set);
    SetCurrentProgressionValue(GetNewProgression(value, type));
    if (shouldUpdateSlider)
        StartBarAnimation(_fillTime, target);
}

void GenericProgressBar::AddProgression(float value, CalculationType type, bool shouldUpdateSlider)
{
    const float target = CalculateNewSliderValue(value, type, BarFillingAction::Add);
    SetCurrentProgressionValue(_currentProgressionValue + GetNewProgression(value, type));
    if (shouldUpdateSlider)
        StartBarAnimation(_fillTime, target);
}

float GenericProgressBar::GetNewProgression(float value, CalculationType type) const
{
    return type == CalculationType::Relative ? value : _maxValue * value;
}

float GenericProgressBar::CalculateNewSliderValue(float amount, CalculationType type,
                                                  BarFillingAction action) const
{
    if (type == CalculationType::Strict)
        return action == BarFillingAction::Set ? amount : _slider->Value() + amount;
    return PartOfMaximum(action == BarFillingAction::Set ? amount : _currentProgressionValue + amount);
}

void GenericProgressBar::ResetBar(bool animated)
{
    if (animated)
        SetProgression(0, CalculationType::Strict);
    else
        _slider->SetValue(_slider->Minimum());
}

// --- the fill

void GenericProgressBar::StartBarAnimation(float duration, float targetSliderValue)
{
    _fillRoutine.Stop();
    m_target = targetSliderValue;
    m_isFilling = true;
    if (IsRunning())
        _fillRoutine = FillBar(duration);
    else
        Rest();
}

Routine GenericProgressBar::FillBar(float duration)
{
    const float start = _slider->Value();
    const double begin = Clock::Now();
    for (double elapsed = 0; elapsed < duration - Clock::Slack; elapsed = Clock::Now() - begin) {
        _slider->SetValue(std::lerp(start, m_target, float(elapsed / duration)));
        co_await NextFrame();
    }
    Rest();
}

void GenericProgressBar::Rest()
{
    m_isFilling = false;
    const bool isNearlyFull = _slider->Maximum() - m_target <= 0.01F;
    _slider->SetValue(isNearlyFull ? _slider->Maximum() : m_target);
    onProgressbarSliderChanged.Raise(_slider->Value());
}

// Hiding the bar during its animation has ended the routine.
void GenericProgressBar::OnEnabled()
{
    if (m_isFilling)
        Rest();
}

}
