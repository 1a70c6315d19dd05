/*
 * Moves a camera's object towards its target by a share of what is left of the way.
 */
#include "features/framework/views/world/VirtualCamera.h"

#include "features/framework/views/world/FeatureWorld.h"

namespace features::framework {

REGISTER_COMPONENT(VirtualCamera, orthographicSize, m_follow, m_bounds, m_damping)

void VirtualCamera::Follow(bool jumps)
{
    constexpr float nearlyThere = 0.2F; // a smaller distance cannot be seen
    if (!m_follow)
        return;
    const Vector3 goal = FeatureWorld::PositionOf(m_follow);
    const Vector3 way = goal - FeatureWorld::PositionOf(Object());
    // With a damping of 0.2, a step of 0.02 seconds covers 1 - exp(-0.1), about 10 percent of the
    // way. Without damping it covers all.
    const double part = m_damping > 0 ? 1 - std::exp(-Clock::step / m_damping) : 1;
    jumps = jumps || way.Length() < nearlyThere;
    FeatureWorld::SetPositionOf(Object(), jumps ? goal : goal - way * float(1 - part));
}

}
