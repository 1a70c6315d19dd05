#include "dormant/common/widgets/VelocityObserver.h"

#include "engine/scene/Members.h"

namespace common {

REGISTER_COMPONENT(VelocityObserver, OnSpeedUpdated)

void VelocityObserver::OnEnabled()
{
    lastXpos = Place();
    m_observe = Observe();
}

void VelocityObserver::OnDisabled()
{
    m_observe.Stop();
}

Routine VelocityObserver::Observe()
{
    while (true) {
        co_await RealSeconds(INTERVAL);
        OnSpeedUpdated.Raise(float((Place() - lastXpos) / INTERVAL));
        lastXpos = Place();
    }
}

}
