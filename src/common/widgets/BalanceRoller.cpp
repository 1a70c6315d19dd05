#include "common/widgets/BalanceRoller.h"

#include "common/base/FormatUtils.h"
#include "engine/scene/Members.h"
#include "foundation/Wording.h"

namespace common {

REGISTER_COMPONENT(BalanceRoller, useFormattingWithCoin, Skip)

void BalanceRoller::Write(int64_t amount)
{
    balanceText->SetText(useFormattingWithCoin ? wording::Coins(amount) : wording::ShortAmount(amount));
}

Routine BalanceRoller::RollUpBalance(int64_t amount, float totalTime, float delay)
{
    finalAmount = amount;
    return Roll(0, amount, totalTime, delay);
}

void BalanceRoller::Skip(bool doOnDone)
{
    StopAllRoutines();
    if (useFormattingWithCoin)
        Write(finalAmount);
    else
        balanceText->SetText(wording::Amount(finalAmount));
    if (doOnDone)
        Done();
}

}
