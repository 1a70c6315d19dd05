#include "common/widgets/PunchingIndicator.h"

#include "engine/scene/Members.h"

namespace common {

REGISTER_COMPONENT(PunchingIndicator)

void PunchingIndicator::Describe(Members<PunchingIndicator>& members)
{
    members.Field("punchScale", &PunchingIndicator::punchScale)
        .Field("initialDelay", &PunchingIndicator::initialDelay)
        .Field("punchDuration", &PunchingIndicator::punchDuration)
        .Field("numOfPunchesPerCycle", &PunchingIndicator::numOfPunchesPerCycle)
        .Field("delayBetweenCycles", &PunchingIndicator::delayBetweenCycles);
}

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
