/*
 * Counts a label from one amount to another in equal whole steps, writes the exact target, and
 * then swells the label and lets it shrink back. Roll leads to Pulse, whose sequence ends in Done.
 * OnCreated has to come first, as it finds the label and the scale that the pulses return to.
 */
#include "foundation/BalanceRollerBase.h"

#include "engine/data/Numbers.h"
#include "engine/scene/Members.h"

#include <algorithm>

namespace foundation {

REGISTER_COMPONENT(BalanceRollerBase, m_balanceText, m_everyFrame, m_updateRate, m_punchInterval,
                   m_punchScale, m_numOfPunches)

void BalanceRollerBase::OnCreated()
{
    if (!m_balanceText)
        m_balanceText = Object()->GetBelow<ui::RichLabel>(true);
    if (!m_balanceText)
        throw Error("no RichLabel to roll a balance in, on object " + Object()->Name());
    m_baseScale = m_balanceText->Object()->LocalScale().x;
}

Routine BalanceRollerBase::Roll(int64_t from, int64_t to, float totalTime, float delay)
{
    co_await Seconds(delay);

    const int64_t difference = to - from;
    int64_t steps;
    if (m_everyFrame) {
        // Reckons with 60 frames a second: 0.5 s gives 30 steps, which take longer at a lower
        // frame rate. With 0 steps the loop is skipped and the target appears right after the
        // delay.
        steps = int64_t(engine::data::RoundHalfEven(totalTime * 60));
        // The last step must not show the whole amount already.
        if (steps > 0 && difference % steps == 0)
            ++steps;
    } else {
        // At least one step, because the loop divides by this number.
        steps = std::max<int64_t>(1, int64_t(engine::data::RoundHalfEven(totalTime / m_updateRate)));
    }
    for (int64_t step = 1; step <= steps; ++step) {
        // The division drops the remainder: 300 in 31 steps moves by 9 and reaches 279, and the
        // Write after the loop makes up the rest. A difference smaller than the number of steps
        // shows no change until then.
        Write(from + difference / steps * step);
        if (m_everyFrame)
            co_await NextFrame();
        else
            co_await Seconds(m_updateRate);
    }
    Write(to);
    Pulse();
}

void BalanceRollerBase::Pulse()
{
    sequence = motion::Sequence(this);
    for (int punch = 0; punch < m_numOfPunches; ++punch)
        sequence.Append(motion::Scale(m_balanceText, m_baseScale * m_punchScale, m_punchInterval))
            .Append(motion::Scale(m_balanceText, m_baseScale, m_punchInterval));
    sequence.Ease(motion::Ease::InOutSine).Then(this, [this] { Done(); }).Play();
}

void BalanceRollerBase::Done()
{
    if (onDone)
        onDone();
}

}
