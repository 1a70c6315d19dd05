#pragma once

#include "engine/motion/Sequence.h"
#include "engine/scene/Component.h"

namespace common {

// Pulses periodically, to attract attention.
class PunchingIndicator final : public Component {
    COMPONENT(PunchingIndicator)

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    float punchScale = 0.1F;
    float initialDelay = 1; // this and the following are in seconds
    float punchDuration = 1;
    int numOfPunchesPerCycle = 2;
    float delayBetweenCycles = 5;
    motion::Sequence sequence;
};

}
