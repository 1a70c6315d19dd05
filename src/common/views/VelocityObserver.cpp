/*
 * Samples a position at a fixed interval of real time while enabled and raises the signed speed,
 * in units per second.
 */
#include "common/views/VelocityObserver.h"

#include "engine/scene/Members.h"

namespace common::views {

REGISTER_COMPONENT(VelocityObserver)

void VelocityObserver::Describe(engine::Members<VelocityObserver>& members)
{
    members.Event("speed", &VelocityObserver::OnSpeedUpdated);
}

void VelocityObserver::OnEnabled()
{
    // Starting from the current place keeps movement made while disabled out of the first sample.
    lastXpos = Place();
    m_observe = Observe();
}

void VelocityObserver::OnDisabled()
{
    m_observe.Stop();
}

engine::Routine VelocityObserver::Observe()
{
    while (true) {
        co_await engine::RealSeconds(INTERVAL);
        OnSpeedUpdated.Raise(float((Place() - lastXpos) / INTERVAL));
        lastXpos = Place();
    }
}

}
