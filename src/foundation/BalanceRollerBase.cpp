#include "foundation/BalanceRollerBase.h"

#include "engine/data/Numbers.h"
#include "engine/scene/Members.h"

#include <algorithm>

namespace foundation {

REGISTER_COMPONENT(BalanceRollerBase, balanceText, everyFrame, updateRate, punchInterval, punchScale,
                   numOfPunches)

void BalanceRollerBase::OnCreated()
{
    if (!balanceText)
        balanceText = Object()->GetBelow<ui::RichLabel>(true);
    if (!balanceText)
        throw Error("no RichLabel to roll a balance in, on object " + Object()->Name());
    baseScale = balanceText->Object()->LocalScale().x;
}

Routine BalanceRollerBase::Roll(int64_t from, int64_t to, float totalTime, float delay)
{
    co_await Seconds(delay);

    const int64_t difference = to - from;
    int64_t steps;
    if (everyFrame) {
        steps = int64_t(engine::data::RoundHalfEven(totalTime * 60));
        // The last step must not show the whole amount already.
        if (steps > 0 && difference % steps == 0)
            ++steps;
    } else {
        steps = std::max<int64_t>(1, int64_t(engine::data::RoundHalfEven(totalTime / updateRate)));
    }
    for (int64_t step = 1; step <= steps; ++step) {
        Write(from + difference / steps * step);
        if (everyFrame)
            co_await NextFrame();
        else
            co_await Seconds(updateRate);
    }
    Write(to);
    Pulse();
}

void BalanceRollerBase::Pulse()
{
    Sequence = motion::Sequence(this);
    for (int punch = 0; punch < numOfPunches; ++punch)
        Sequence.Append(motion::Scale(balanceText, baseScale * punchScale, punchInterval))
            .Append(motion::Scale(balanceText, baseScale, punchInterval));
    Sequence.Ease(motion::Ease::InOutSine).Then(this, [this] { Done(); }).Play();
}

void BalanceRollerBase::Done()
{
    if (OnDone)
        OnDone();
}

}
