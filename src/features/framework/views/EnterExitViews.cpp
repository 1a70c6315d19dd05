#include "features/framework/views/EnterExitViews.h"

#include "features/framework/views/AnimatorExtensions.h"

namespace features::framework {

REGISTER_COMPONENT(BaseEnterExitAnimatedView)
REGISTER_COMPONENT(FeatureAnimationTools)

void BaseEnterExitAnimatedView::Describe(Members<BaseEnterExitAnimatedView>& members)
{
    members.Field("_anim", &BaseEnterExitAnimatedView::m_anim);
}

void FeatureAnimationTools::Describe(Members<FeatureAnimationTools>& members)
{
    members.Operation("CallEventAction", &FeatureAnimationTools::CallEventAction)
        .Operation("PlayFeatureSound", &FeatureAnimationTools::PlayFeatureSound)
        .Operation("PlayBindedSound", &FeatureAnimationTools::PlayBindedSound)
        .Operation("DestroyThisObject", &FeatureAnimationTools::DestroyThisObject);
}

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
    if (TryToMove(State::inside))
        PlayEnterAnimation();
}

void BaseEnterExitAnimatedView::TryPlayExitAnimation()
{
    if (TryToMove(State::outside))
        PlayExitAnimation();
}

bool BaseEnterExitAnimatedView::TryToMove(State state)
{
    return m_anim && m_anim->IsRunning() && std::exchange(m_state, state) != state;
}

}
