/*
 * Keeps the gem label in step with the balance, less the gems on hold.
 */
#include "features/framework/views/GemCounter.h"

#include "features/framework/host/TollgroveBaseFeature.h"
#include "foundation/BalanceHold.h"

namespace features::framework {

REGISTER_COMPONENT(GemCounter, m_amount)

void GemCounter::OnLateFrame()
{
    constexpr double countingTime = 0.5;
    // A balance of 100 with 30 on hold shows 70.
    const int64_t gems = std::max<int64_t>(m_balance - foundation::BalanceHold::AllGems(), 0);
    // The first frame has no former value, so it counts from the amount to itself.
    if (const auto before = std::exchange(m_shown, gems); before != gems)
        TollgroveBaseFeature::CountNumbers(m_amount, before.value_or(gems), gems, countingTime);
}

}
