/*
 * Plays the enter and exit animations of a view. The plain Play methods run in any case and leave
 * m_state alone, while the Try versions first ask TryToMove.
 */
#include "features/framework/views/EnterExitViews.h"

#include "features/framework/views/AnimatorExtensions.h"

namespace features::framework {

REGISTER_COMPONENT(BaseEnterExitAnimatedView, m_anim)
REGISTER_COMPONENT(FeatureAnimationTools, CallEventAction, PlayFeatureSound, PlayBoundSound,
                   DestroyThisObject)

Task<> BaseEnterExitAnimatedView::PlayEnterAnimation()
{
    return AnimatorExtensions::PlaySingleState(m_anim, "Enter");
}

Task<> BaseEnterExitAnimatedView::PlayExitAnimation()
{
    return AnimatorExtensions::PlaySingleState(m_anim, "Exit");
}

void BaseEnterExitAnimatedView::TryPlayEnterAnimation()
{
    if (TryToMove(State::Inside))
        PlayEnterAnimation();
}

void BaseEnterExitAnimatedView::TryPlayExitAnimation()
{
    if (TryToMove(State::Outside))
        PlayExitAnimation();
}

bool BaseEnterExitAnimatedView::TryToMove(State state)
{
    // The exchange comes last, so a view whose animator is not running keeps its old state and can
    // still make the move later.
    return m_anim && m_anim->IsRunning() && std::exchange(m_state, state) != state;
}

}
