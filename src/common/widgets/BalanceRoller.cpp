/*
 * Writes a rolling balance to its label and can cut the roll short. RollUpBalance remembers the
 * target so that Skip can show it.
 */
#include "common/widgets/BalanceRoller.h"

#include "common/base/FormatUtils.h"
#include "engine/scene/Members.h"
#include "foundation/Wording.h"

namespace common {

REGISTER_COMPONENT(BalanceRoller, m_useFormattingWithCoin, Skip)

void BalanceRoller::Write(int64_t amount)
{
    m_balanceText->SetText(m_useFormattingWithCoin ? wording::Coins(amount) : wording::ShortAmount(amount));
}

Routine BalanceRoller::RollUpBalance(int64_t amount, float totalTime, float delay)
{
    m_finalAmount = amount;
    return Roll(0, amount, totalTime, delay);
}

void BalanceRoller::Skip(bool doOnDone)
{
    // Stopped first, or the roll could write over the final amount.
    StopAllRoutines();
    if (m_useFormattingWithCoin)
        Write(m_finalAmount);
    else
        m_balanceText->SetText(wording::Amount(m_finalAmount));
    if (doOnDone)
        Done();
}

}
