#pragma once

#include "common/widgets/ProgressBarCheckpoint.h"
#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "engine/scene/Routine.h"
#include "engine/ui/Slider.h"

#include <vector>

namespace common {

// Turns the slider on its object into a bar that counts points. Checkpoints are placed along it at their
// values, and each is reported once, in ascending order, when the fill passes it.
//
//     bar->SetCheckpoints(checkpoints);
//     bar->InitSlider(0, points, 0.5F); // up to the last checkpoint
//     bar->AddProgression(20);
class GenericProgressBar : public Component {
    COMPONENT(GenericProgressBar)

public:
    enum class CalculationType : int32_t { Strict, Relative }; // a fraction of the bar, or points
    enum class BarFillingAction : int32_t { Add, Set };

    Event<float> OnProgressionValueChanged;  // in points
    Event<float> OnProgressBarSliderChanged; // when the fill has come to rest
    Event<ProgressBarCheckpoint> OnCheckpointReached;

    float CurrentProgressionValue() const { return m_currentProgressionValue; }
    void SetCurrentProgressionValue(float value);

    // Replaces the existing checkpoints. Of two with the same value, the first is used.
    void SetCheckpoints(std::vector<ProgressBarCheckpoint> checkpoints);
    void AddNewCheckpoint(const ProgressBarCheckpoint& checkpoint);
    void ClearAllCheckpoints();
    // The next one to be reached, or null.
    const ProgressBarCheckpoint* ClosestUpcomingCheckpoint() const;

    // With a maximum of 0 the last checkpoint ends the bar.
    void InitSlider(float maxValue, float progression, float fillTime);
    void SetProgression(float value, CalculationType type = CalculationType::Relative,
                        bool shouldUpdateSlider = true);
    void AddProgression(float value, CalculationType type = CalculationType::Relative,
                        bool shouldUpdateSlider = true);
    // Without animation only the slider is reset, not the points.
    void ResetBar(bool animated);
    void StartBarAnimation(float duration, float targetSliderValue);

protected:
    void OnCreated() override;
    void OnEnabled() override;

    virtual void InstantiateCheckpoint(ProgressBarCheckpoint& checkpoint, int count);
    void MakeView(ProgressBarCheckpoint& checkpoint);
    virtual float LocationOf(const ProgressBarCheckpoint& checkpoint) const;
    virtual float CalculateNewSliderValue(float amount, CalculationType type, BarFillingAction action) const;
    virtual bool IsReached(const ProgressBarCheckpoint& checkpoint, float sliderValue) const;

    Ref<ui::Slider> m_slider;                                     // by default the one on its object
    std::vector<ProgressBarCheckpoint> m_instantiatedCheckpoints; // by value

private:
    void Insert(ProgressBarCheckpoint checkpoint, int count);
    void PlaceCheckpoints() const;
    void ValidateCheckPointAvailability(float sliderValue);
    float GetNewProgression(float value, CalculationType type) const;
    float PartOfMaximum(float value) const { return m_maxValue > 0 ? value / m_maxValue : 0; }
    Routine FillBar(float duration);
    void Rest();

    float m_maxValue = 0;
    float m_fillTime = 0;
    float m_currentProgressionValue = 0;
    std::vector<ProgressBarCheckpoint> m_unclaimedCheckpointsStack; // the next one is at the back
    Routine m_fillRoutine;
    float m_target = 0; // where the slider is going
    bool m_isFilling = false;
};

}
