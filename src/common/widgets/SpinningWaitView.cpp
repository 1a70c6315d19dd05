#include "common/widgets/SpinningWaitView.h"

#include "engine/scene/Members.h"

namespace common {

REGISTER_COMPONENT(SpinningWaitView, num_jumps)

void SpinningWaitView::OnCreated()
{
    spinner_image = Object()->Child(0);
    rotate_amount = float(360 / std::max(1, num_jumps));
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
        spinner_image->SetLocalRotation({0, 0, spinner_image->LocalRotation().z - rotate_amount});
        co_await Seconds(0.15);
    }
}

}
