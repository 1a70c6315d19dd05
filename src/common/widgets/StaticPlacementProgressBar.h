#pragma once

#include "common/widgets/GenericProgressBar.h"

namespace common {

// A bar whose checkpoints are evenly spaced, whatever their values. The fill therefore moves faster between
// checkpoints with close values.
class StaticPlacementProgressBar final : public GenericProgressBar {
    COMPONENT(StaticPlacementProgressBar)

private:
    void InstantiateCheckpoint(ProgressBarCheckpoint& checkpoint, int count) override;
    float LocationOf(const ProgressBarCheckpoint& checkpoint) const override;
    float CalculateNewSliderValue(float amount, CalculationType type, BarFillingAction action) const override;
    bool IsReached(const ProgressBarCheckpoint& checkpoint, float sliderValue) const override;
};

}
