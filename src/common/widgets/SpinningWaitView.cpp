/*
 * Runs the stepwise turn as a routine that starts when the component is enabled and stops when it
 * is disabled.
 */
#include "common/widgets/SpinningWaitView.h"

#include "engine/scene/Members.h"

namespace common {

REGISTER_COMPONENT(SpinningWaitView, m_numJumps)

void SpinningWaitView::OnCreated()
{
    m_spinnerImage = Object()->Child(0);
    // Integer division: 8 jumps give 45 degrees, 7 give 51. The lower limit of 1 prevents a
    // division by zero.
    m_rotateAmount = float(360 / std::max(1, m_numJumps));
}

void SpinningWaitView::OnEnabled()
{
    m_spin = Spin();
}

void SpinningWaitView::OnDisabled()
{
    m_spin.Stop();
}

Routine SpinningWaitView::Spin()
{
    while (true) {
        m_spinnerImage->SetLocalRotation({0, 0, m_spinnerImage->LocalRotation().z - m_rotateAmount});
        co_await Seconds(0.15);
    }
}

}
