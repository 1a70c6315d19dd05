/*
 * Switches the time that animations run by, both for new tweens through a global setting and for
 * the animators in its list. The list does not check for duplicates, and RemoveAnimator takes out
 * one entry per call.
 */
#include "common/utils/AnimatorsUpdateModeSwitcher.h"

#include "engine/motion/Animator.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Members.h"

namespace common::utils {

using engine::Ref;
using engine::motion::Animator;

REGISTER_COMPONENT(AnimatorsUpdateModeSwitcher)

void AnimatorsUpdateModeSwitcher::Describe(engine::Members<AnimatorsUpdateModeSwitcher>& members)
{
    members.Field("animators", &AnimatorsUpdateModeSwitcher::animators);
}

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
    engine::motion::UseRealTime(real);
    // Null entries are dropped first, because the loop calls each animator without a check.
    std::erase(animators, nullptr);
    for (const auto& animator : animators)
        animator->SetRealTime(real);
}

}
