/*
 * Builds one looping sequence on creation, which is played while the component is enabled and held
 * while it is not.
 */
#include "common/widgets/PunchingIndicator.h"

#include "engine/scene/Members.h"

namespace common {

REGISTER_COMPONENT(PunchingIndicator, m_punchScale, m_initialDelay, m_punchDuration, m_numOfPunchesPerCycle,
                   m_delayBetweenCycles)

void PunchingIndicator::OnCreated()
{
    m_sequence = motion::Sequence(this);
    m_sequence.Pause(m_initialDelay);
    // With the defaults, two punches of a second each are followed by a pause of 5 seconds.
    for (int i = 0; i < m_numOfPunchesPerCycle; ++i)
        m_sequence.Append(motion::PunchScale(Object(), m_punchScale, m_punchDuration, 0));
    m_sequence.Pause(m_delayBetweenCycles).Loop();
}

void PunchingIndicator::OnEnabled()
{
    m_sequence.Play();
}

void PunchingIndicator::OnDisabled()
{
    m_sequence.Hold();
}

}
