/*
 * Plays Exit when the view is inside and Enter otherwise, so that repeated calls alternate.
 */
#include "dormant/features/framework/views/ToggledView.h"

#include "features/framework/views/AnimatorExtensions.h"

namespace features::framework {

REGISTER_COMPONENT(ToggledView)

Task<> ToggledView::ToggleAnimation()
{
    const bool leaves = m_state == State::Inside;
    // Flipped before the wait, so a call during the animation picks the opposite one.
    m_state = leaves ? State::Outside : State::Inside;
    co_await AnimatorExtensions::PlaySingleState(m_anim, leaves ? "Exit" : "Enter");
}

}
