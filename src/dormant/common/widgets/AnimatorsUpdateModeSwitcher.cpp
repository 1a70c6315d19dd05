/*
 * Switches a list of animators between game time and real time, together with the mode of the
 * tweens. An animator added later keeps its own mode until the next switch.
 */
#include "dormant/common/widgets/AnimatorsUpdateModeSwitcher.h"

#include "engine/motion/Animator.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Members.h"

namespace common {

using motion::Animator;

REGISTER_COMPONENT(AnimatorsUpdateModeSwitcher, m_animators)

void AnimatorsUpdateModeSwitcher::AddAnimator(Ref<Animator> animator)
{
    m_animators.push_back(std::move(animator));
}

bool AnimatorsUpdateModeSwitcher::RemoveAnimator(const Ref<Animator>& animator)
{
    // Removes the first match only: an animator that was added twice is still switched afterwards.
    const auto found = std::ranges::find(m_animators, animator);
    if (found == m_animators.end())
        return false;
    m_animators.erase(found);
    return true;
}

void AnimatorsUpdateModeSwitcher::SetRealTime(bool real)
{
    motion::UseRealTime(real);
    // Null entries must go first, because the loop below uses each reference without a check.
    std::erase(m_animators, nullptr);
    for (const auto& animator : m_animators)
        animator->SetRealTime(real);
}

}
