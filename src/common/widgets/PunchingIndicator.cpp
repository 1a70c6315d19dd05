#include "common/widgets/PunchingIndicator.h"

#include "engine/scene/Members.h"

namespace common {

REGISTER_COMPONENT(PunchingIndicator, punchScale, initialDelay, punchDuration, numOfPunchesPerCycle,
                   delayBetweenCycles)

void PunchingIndicator::OnCreated()
{
    sequence = motion::Sequence(this);
    sequence.Pause(initialDelay);
    for (int i = 0; i < numOfPunchesPerCycle; ++i)
        sequence.Append(motion::PunchScale(Object(), punchScale, punchDuration, 0));
    sequence.Pause(delayBetweenCycles).Loop();
}

void PunchingIndicator::OnEnabled()
{
    sequence.Play();
}

void PunchingIndicator::OnDisabled()
{
    sequence.Hold();
}

}
