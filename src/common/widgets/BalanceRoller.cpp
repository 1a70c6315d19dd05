#include "common/widgets/BalanceRoller.h"

#include "common/base/FormatUtils.h"
#include "engine/data/Numbers.h"
#include "engine/scene/Members.h"

namespace common {

REGISTER_COMPONENT(BalanceRoller, balanceText, everyFrame, updateRate, useFormattingWithCoin, coinIndex,
                   addSpace, punchInterval, punchScale, numOfPunches, Skip)

void BalanceRoller::OnCreated()
{
    if (!balanceText)
        balanceText = Object()->GetBelow<ui::RichLabel>(true);
    if (!balanceText)
        throw Error("no RichLabel to roll a balance in, on object " + Object()->Name());
    baseScale = balanceText->Object()->LocalScale().x;
}

void BalanceRoller::Write(int64_t amount)
{
    balanceText->SetText(useFormattingWithCoin
                             ? FormatUtils::FormatBalanceWithCoinSprite(amount, coinIndex, addSpace, true)
                             : FormatUtils::FormatBuyIn(amount));
}

Routine BalanceRoller::RollUpBalance(int64_t amount, float totalTime, float delay)
{
    finalAmount = amount;
    co_await Seconds(delay);

    int64_t steps;
    if (everyFrame) {
        steps = int64_t(engine::data::RoundHalfEven(totalTime * 60));
        // The last step must not show the whole amount already.
        if (steps > 0 && amount % steps == 0)
            ++steps;
    } else {
        steps = std::max<int64_t>(1, int64_t(engine::data::RoundHalfEven(totalTime / updateRate)));
    }
    for (int64_t step = 1; step <= steps; ++step) {
        Write(amount / steps * step);
        if (everyFrame)
            co_await NextFrame();
        else
            co_await Seconds(updateRate);
    }

    Write(amount);
    Sequence = motion::Sequence(this);
    for (int punch = 0; punch < numOfPunches; ++punch)
        Sequence.Append(motion::Scale(balanceText, baseScale * punchScale, punchInterval))
            .Append(motion::Scale(balanceText, baseScale, punchInterval));
    const auto done = [this] {
        if (OnDone)
            OnDone();
    };
    Sequence.Ease(motion::Ease::InOutSine).Then(this, done).Play();
}

void BalanceRoller::Skip(bool doOnDone)
{
    StopAllRoutines();
    if (useFormattingWithCoin)
        Write(finalAmount);
    else
        balanceText->SetText(FormatUtils::FormatBalance(finalAmount));
    if (doOnDone && OnDone)
        OnDone();
}

}
