#pragma once

#include "engine/core/Routine.h"
#include "engine/motion/Sequence.h"
#include "engine/scene/Component.h"
#include "engine/ui/Label.h"

#include <cstdint>
#include <functional>

namespace common {

// Counts an amount up from 0, then pulses it a few times.
class BalanceRoller final : public Component {
    COMPONENT(BalanceRoller)

public:
    Routine RollUpBalance(int64_t amount, float totalTime, float delay);
    // Shows the full amount at once. A pulse that has already started continues.
    void Skip(bool doOnDone);

    std::function<void()> OnDone; // after the pulses, or after a skip
    motion::Sequence Sequence;

protected:
    void OnCreated() override;

private:
    void Write(int64_t amount);

    Ref<ui::RichLabel> balanceText; // the first one below, if no other is named
    bool everyFrame = true;         // or once in `updateRate` seconds
    float updateRate = 0.1F;
    bool useFormattingWithCoin = false;
    int32_t coinIndex = 1;
    bool addSpace = true;
    float punchInterval = 0.35F;
    float punchScale = 1.1F; // of the text's own scale
    int32_t numOfPunches = 2;

    float baseScale = 1;
    int64_t finalAmount = 0;
};

}
