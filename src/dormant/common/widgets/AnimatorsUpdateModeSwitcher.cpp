#include "dormant/common/widgets/AnimatorsUpdateModeSwitcher.h"

#include "engine/motion/Animator.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Members.h"

namespace common {

using motion::Animator;

REGISTER_COMPONENT(AnimatorsUpdateModeSwitcher, animators)

void AnimatorsUpdateModeSwitcher::AddAnimator(Ref<Animator> animator)
{
    animators.push_back(std::move(animator));
}

bool AnimatorsUpdateModeSwitcher::RemoveAnimator(const Ref<Animator>& animator)
{
    const auto found = std::ranges::find(animators, animator);
    if (found == animators.end())
        return false;
    animators.erase(found);
    return true;
}

void AnimatorsUpdateModeSwitcher::SetRealTime(bool real)
{
    motion::UseRealTime(real);
    std::erase(animators, nullptr);
    for (const auto& animator : animators)
        animator->SetRealTime(real);
}

}
