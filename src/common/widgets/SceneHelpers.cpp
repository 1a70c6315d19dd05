#include "common/widgets/SceneHelpers.h"

#include "common/base/Log.h"
#include "engine/core/Clock.h"
#include "engine/scene/Members.h"
#include "engine/ui/Layout.h"

#include <cmath>
#include <numbers>

namespace common {

REGISTER_COMPONENT(EnableDisableDebug)
REGISTER_COMPONENT(FullScreenButton)
REGISTER_COMPONENT(SetSiblingLast)
REGISTER_COMPONENT(GemStoreAnimationEvent)
REGISTER_COMPONENT(IsAnimationOver)
REGISTER_COMPONENT(EditorSpacer)
REGISTER_COMPONENT(CurvedHorizontalLayout)
REGISTER_COMPONENT(DestroyObj)
REGISTER_COMPONENT(DestroyGameObject)
REGISTER_COMPONENT(LayoutRebuild)
REGISTER_COMPONENT(ParticleNaNcheck)

void EnableDisableDebug::Describe(Members<EnableDisableDebug>&) {}

void EnableDisableDebug::OnEnabled()
{
    Log("ENABLED " + Object()->Name());
}

void EnableDisableDebug::OnDisabled()
{
    Log("DISABLED " + Object()->Name());
}

void FullScreenButton::Describe(Members<FullScreenButton>&) {}

void SetSiblingLast::Describe(Members<SetSiblingLast>& members)
{
    members.Operation("SetSiblings", &SetSiblingLast::SetSiblings);
}

void GemStoreAnimationEvent::Describe(Members<GemStoreAnimationEvent>& members)
{
    members.Operation("InjectDataNow", &GemStoreAnimationEvent::InjectDataNow);
}

void GemStoreAnimationEvent::InjectDataNow()
{
    // The new page may set the next one.
    if (const auto done = onAnimationEnd)
        done();
}

void IsAnimationOver::Describe(Members<IsAnimationOver>& members)
{
    members.Operation("OnAnimationEnd", &IsAnimationOver::OnAnimationEnd);
}

void IsAnimationOver::OnAnimationEnd()
{
    IsCollectAnimationOver.Raise();
}

void EditorSpacer::Describe(Members<EditorSpacer>& members)
{
    members.Field("Note", &EditorSpacer::Note);
}

void CurvedHorizontalLayout::Describe(Members<CurvedHorizontalLayout>& members)
{
    members.Field("radius", &CurvedHorizontalLayout::radius).Field("angle", &CurvedHorizontalLayout::angle);
}

void CurvedHorizontalLayout::OnFrame()
{
    const int count = Object()->ChildCount();
    for (int k = 0; k < count; ++k) {
        const float degrees = count == 1 ? 0 : angle / float(count - 1) * float(k) - angle / 2;
        const float radians = degrees * std::numbers::pi_v<float> / 180;
        Object()->Child(k)->SetLocalPosition({std::sin(radians) * radius, std::cos(radians) * radius, 0});
    }
}

void DestroyObj::Describe(Members<DestroyObj>& members)
{
    members.Field("timer", &DestroyObj::timer);
}

void DestroyObj::OnFrame()
{
    timer -= Clock::Step * Clock::TimeScale();
    if (timer <= Clock::Slack)
        Object()->Destroy();
}

void DestroyGameObject::Describe(Members<DestroyGameObject>& members)
{
    members.Operation("SelfDestruct", &DestroyGameObject::SelfDestruct);
}

void LayoutRebuild::Describe(Members<LayoutRebuild>& members)
{
    members.Operation("ForceUpdate", &LayoutRebuild::ForceUpdate);
}

void LayoutRebuild::ForceUpdate()
{
    ui::Layout::Update(*Object());
}

void ParticleNaNcheck::Describe(Members<ParticleNaNcheck>&) {}

void ParticleNaNcheck::OnFirstFrame()
{
    if (std::isnan(Object()->Position().x))
        Object()->SetActive(false);
}

}
