/*
 * Connects a transition's animator to the scene loader. On the first frame it sets a flag if the
 * loader's current scene is the game, then gives the loader a callback that fires the animator's
 * trigger.
 */
#include "common/views/TransitionAnimationListener.h"

#include "common/controllers/BaseAsyncSceneLoader.h"
#include "engine/motion/Animator.h"
#include "engine/scene/Members.h"

namespace common::views {

using common::controllers::BaseAsyncSceneLoader;

REGISTER_COMPONENT(TransitionAnimationListener)

void TransitionAnimationListener::Describe(engine::Members<TransitionAnimationListener>&) {}

void TransitionAnimationListener::OnFirstFrame()
{
    const auto loader = BaseAsyncSceneLoader::Instance();
    if (!loader)
        return;
    const auto animator = Get<engine::motion::Animator>();
    if (loader->CurrentScene == BaseAsyncSceneLoader::ActiveScene::Game)
        animator->SetFlag("fromEndGame", true);
    // Tied to this component's life, because the loader keeps the callback.
    loader->AnimateTransitionOut = engine::WhileAlive(this, [animator] { animator->SetTrigger("loadDone"); });
}

}
