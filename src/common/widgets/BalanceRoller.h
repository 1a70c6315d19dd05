#pragma once

#include "foundation/BalanceRollerBase.h"

namespace common {

// Counts an amount up from 0, then pulses it a few times.
class BalanceRoller final : public foundation::BalanceRollerBase {
    COMPONENT(BalanceRoller)

public:
    Routine RollUpBalance(int64_t amount, float totalTime, float delay);
    // Shows the full amount at once. A pulse that has already started continues.
    void Skip(bool doOnDone);

private:
    void Write(int64_t amount) override;

    bool m_useFormattingWithCoin = false;

    int64_t m_finalAmount = 0;
};

}
