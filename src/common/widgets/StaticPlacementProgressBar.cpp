/*
 * Maps progress values to slider positions for checkpoints at equal distances.
 * InstantiateCheckpoint fixes each location, and CalculateNewSliderValue interpolates between the
 * neighbouring ones, so the checkpoints must have been made in ascending order before a value is
 * computed.
 */
#include "common/widgets/StaticPlacementProgressBar.h"

#include "engine/scene/Members.h"

namespace common {

REGISTER_COMPONENT(StaticPlacementProgressBar)

void StaticPlacementProgressBar::InstantiateCheckpoint(ProgressBarCheckpoint& checkpoint, int count)
{
    const int place = int(m_instantiatedCheckpoints.size()) + 1; // They come in ascending order.
    // The second of four checkpoints lies at 0.5. The max keeps the location at 1 or below if more
    // come than were counted.
    checkpoint.normalizedProgressBarLocation = float(place) / float(std::max(count, place));
    MakeView(checkpoint);
}

float StaticPlacementProgressBar::LocationOf(const ProgressBarCheckpoint& checkpoint) const
{
    return checkpoint.normalizedProgressBarLocation;
}

float StaticPlacementProgressBar::CalculateNewSliderValue(float amount, CalculationType,
                                                          BarFillingAction action) const
{
    const float target = action == BarFillingAction::Set ? amount : CurrentProgressionValue() + amount;
    float passedValue = 0;
    float passedLocation = m_slider->Minimum();
    for (const auto& next : m_instantiatedCheckpoints) {
        const float location = next.normalizedProgressBarLocation;
        if (float(next.progressBarValue) >= target) {
            const float distance = float(next.progressBarValue) - passedValue;
            // With values 10 and 100 at locations 0.5 and 1, a target of 55 gives 0.5 + 45 / 90 *
            // 0.5 = 0.75. Without a distance between the values, the checkpoint's own location is
            // used.
            return distance > 0
                       ? passedLocation + (target - passedValue) / distance * (location - passedLocation)
                       : location;
        }
        passedValue = float(next.progressBarValue);
        passedLocation = location;
    }
    // A target above the last checkpoint stays at its location.
    return passedLocation;
}

bool StaticPlacementProgressBar::IsReached(const ProgressBarCheckpoint& checkpoint, float sliderValue) const
{
    // The tolerance absorbs rounding: a checkpoint at 0.5 counts from about 0.49.
    return checkpoint.normalizedProgressBarLocation <= sliderValue + 0.01F;
}

}
