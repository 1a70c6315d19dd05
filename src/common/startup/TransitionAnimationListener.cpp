/*
 * Tells the animator which kind of transition to play, and gives the scene loader the callback
 * that ends it.
 */
#include "common/startup/TransitionAnimationListener.h"

#include "common/startup/BaseAsyncSceneLoader.h"
#include "engine/motion/Animator.h"
#include "engine/scene/Members.h"

namespace common {

REGISTER_COMPONENT(TransitionAnimationListener)

void TransitionAnimationListener::OnFirstFrame()
{
    const auto loader = BaseAsyncSceneLoader::Instance();
    if (!loader)
        return;
    const auto animator = Get<motion::Animator>();
    if (loader->currentScene == BaseAsyncSceneLoader::ActiveScene::Game)
        animator->SetFlag("fromEndGame", true);
    // The loader may outlive this component, so the callback is tied to the component's life.
    loader->animateTransitionOut = WhileAlive(this, [animator] { animator->SetTrigger("loadDone"); });
}

}
