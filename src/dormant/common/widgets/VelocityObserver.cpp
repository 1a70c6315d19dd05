/*
 * Samples the whole-unit horizontal position every 0.1 real seconds while enabled and raises the
 * change as a speed, so a move of 3 units reports 30.
 */
#include "dormant/common/widgets/VelocityObserver.h"

#include "engine/scene/Members.h"

namespace common {

REGISTER_COMPONENT(VelocityObserver, OnSpeedUpdated)

void VelocityObserver::OnEnabled()
{
    m_lastXPos = Place();
    m_observe = Observe();
}

void VelocityObserver::OnDisabled()
{
    m_observe.Stop();
}

Routine VelocityObserver::Observe()
{
    while (true) {
        co_await RealSeconds(interval);
        OnSpeedUpdated.Raise(float((Place() - m_lastXPos) / interval));
        m_lastXPos = Place();
    }
}

}
