/*
 * Quiets a prefab: animators are only disabled, so their objects stay visible, while the objects
 * that carry emitters are deactivated.
 */
#include "common/base/PrefabUtils.h"

#include "engine/motion/Animator.h"
#include "engine/ui/Emitter.h"

namespace common {

void PrefabUtils::DisableAnimations(SceneObject& node)
{
    for (const auto& animator : node.GetAllBelow<motion::Animator>(true))
        animator->SetEnabled(false);
    for (const auto& emitter : node.GetAllBelow<ui::Emitter>(true))
        emitter->Object()->SetActive(false);
}

}
