#include "common/widgets/BalanceRoller.h"

#include "common/base/FormatUtils.h"
#include "engine/scene/Members.h"

namespace common {

REGISTER_COMPONENT(BalanceRoller, useFormattingWithCoin, coinIndex, addSpace, Skip)

void BalanceRoller::Write(int64_t amount)
{
    balanceText->SetText(useFormattingWithCoin
                             ? FormatUtils::FormatBalanceWithCoinSprite(amount, coinIndex, addSpace, true)
                             : FormatUtils::FormatBuyIn(amount));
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
        balanceText->SetText(FormatUtils::FormatBalance(finalAmount));
    if (doOnDone)
        Done();
}

}
