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
    float m_punchScale = 0.1F;
    float m_initialDelay = 1; // this and the following are in seconds
    float m_punchDuration = 1;
    int m_numOfPunchesPerCycle = 2;
    float m_delayBetweenCycles = 5;
    motion::Sequence m_sequence;
};

}
