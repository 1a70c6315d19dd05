/*
 * Builds one looping motion when the object is created, then plays it while the object is enabled
 * and holds it while it is disabled.
 */
#include "common/views/PunchingIndicator.h"

#include "engine/scene/Members.h"

namespace common::views {

REGISTER_COMPONENT(PunchingIndicator)

void PunchingIndicator::Describe(engine::Members<PunchingIndicator>& members)
{
    members.Field("punchScale", &PunchingIndicator::punchScale)
        .Field("initialDelay", &PunchingIndicator::initialDelay)
        .Field("punchDuration", &PunchingIndicator::punchDuration)
        .Field("numOfPunchesPerCycle", &PunchingIndicator::numOfPunchesPerCycle)
        .Field("delayBetweenCycles", &PunchingIndicator::delayBetweenCycles);
}

void PunchingIndicator::OnCreated()
{
    // The fields are read only here, so changing them later leaves the motion as it was built.
    sequence = engine::motion::Sequence(this);
    sequence.Pause(initialDelay);
    // With a count of 0 no punch is added and only the two pauses remain.
    for (int i = 0; i < numOfPunchesPerCycle; ++i)
        sequence.Append(engine::motion::PunchScale(Object(), punchScale, punchDuration, 0));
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
