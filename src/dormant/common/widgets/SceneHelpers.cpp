/*
 * Implements small components that each act on their own object or pass on a signal. Some work
 * from frame and enable callbacks; others wait for a call of a registered method, such as
 * InjectDataNow.
 */
#include "dormant/common/widgets/SceneHelpers.h"

#include "common/base/Log.h"
#include "engine/core/Clock.h"
#include "engine/scene/Members.h"
#include "engine/ui/Layout.h"

#include <cmath>

namespace common {

REGISTER_COMPONENT(EnableDisableDebug)
REGISTER_COMPONENT(SetSiblingLast, SetSiblings)
REGISTER_COMPONENT(GemStoreAnimationEvent, InjectDataNow)
REGISTER_COMPONENT(IsAnimationOver, OnAnimationEnd)
REGISTER_COMPONENT(EditorSpacer, m_note)
REGISTER_COMPONENT(DestroyObj, m_timer)
REGISTER_COMPONENT(DestroyGameObject, SelfDestruct)
REGISTER_COMPONENT(LayoutRebuild, ForceUpdate)
REGISTER_COMPONENT(ParticleNaNcheck)

void EnableDisableDebug::OnEnabled()
{
    Log("Shown: " + Object()->Name());
}

void EnableDisableDebug::OnDisabled()
{
    Log("Hidden: " + Object()->Name());
}

// Calls a copy, so replacing onAnimationEnd during the call can't destroy the function that is
// running. Without a callback nothing happens.
void GemStoreAnimationEvent::InjectDataNow()
{
    // The new page may set the next one.
    if (const auto done = onAnimationEnd)
        done();
}

void IsAnimationOver::OnAnimationEnd()
{
    IsCollectAnimationOver.Raise();
}

void DestroyObj::OnFrame()
{
    // Scaling the step makes the timer stand still while the time scale is 0.
    m_timer -= Clock::step * Clock::TimeScale();
    // The slack absorbs the rounding errors of repeated subtraction, which could otherwise delay
    // the end by a frame.
    if (m_timer <= Clock::slack)
        Object()->Destroy();
}

void LayoutRebuild::ForceUpdate()
{
    ui::Layout::Update(*Object());
}

void ParticleNaNcheck::OnFirstFrame()
{
    if (std::isnan(Object()->Position().x))
        Object()->SetActive(false);
}

}
