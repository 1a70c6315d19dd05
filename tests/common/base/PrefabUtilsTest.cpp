/*
 * Checks that one call on the root of a view reaches its children, disabling an animator and
 * deactivating the object of a particle emitter.
 */
#include "engine/ui/UiTest.h"

#include "common/base/PrefabUtils.h"
#include "engine/motion/Animator.h"

using PrefabUtilsTest = UiTest;

TEST_F(PrefabUtilsTest, StopsAnimatorsAndParticles)
{
    const auto view = Make("<object><object/><emitter name='Free'/></object>");
    const auto animator = view->Child(0)->Add<engine::motion::Animator>();
    common::PrefabUtils::DisableAnimations(*view);
    EXPECT_FALSE(animator->IsEnabled());
    EXPECT_FALSE(view->Find("Free")->IsActive());
}
