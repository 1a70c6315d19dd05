#pragma once

#include "common/widgets/GenericProgressBar.h"

namespace common {

// Its checkpoints stand at equal distances, whatever their values: the fill runs faster between those
// that lie close together.
class StaticPlacementProgressBar final : public GenericProgressBar {
    COMPONENT(StaticPlacementProgressBar)

private:
    void InstantiateCheckpoint(ProgressBarCheckpoint& checkpoint, int count) override;
    float LocationOf(const ProgressBarCheckpoint& checkpoint) const override;
    float CalculateNewSliderValue(float amount, CalculationType type, BarFillingAction action) const override;
    bool IsReached(const ProgressBarCheckpoint& checkpoint, float sliderValue) const override;
};

}
