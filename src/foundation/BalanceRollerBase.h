#pragma once

#include "engine/motion/Sequence.h"
#include "engine/scene/Component.h"
#include "engine/scene/Routine.h"
#include "engine/ui/Label.h"

#include <cstdint>
#include <functional>
#include <string>

namespace foundation {

// Counts a balance from one amount to another in a label, then pulses the label a few times. A derived class
// says how it writes an amount.
class BalanceRollerBase : public Component {
    COMPONENT(BalanceRollerBase)

public:
    std::function<void()> onDone; // after the pulses
    motion::Sequence sequence;

protected:
    void OnCreated() override;

    Routine Roll(int64_t from, int64_t to, float totalTime, float delay);
    virtual void Write(int64_t amount) = 0;
    void Done();

    Ref<ui::RichLabel> m_balanceText; // the first one below, if no other is named
    float m_baseScale = 1;

private:
    void Pulse();

    bool m_everyFrame = true; // or once in `updateRate` seconds
    float m_updateRate = 0.1F;
    float m_punchInterval = 0.35F;
    float m_punchScale = 1.1F; // of the text's own scale
    int32_t m_numOfPunches = 2;
};

}
