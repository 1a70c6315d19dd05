#include "common/widgets/SceneHelpers.h"

#include "common/base/Log.h"
#include "engine/core/Clock.h"
#include "engine/render/FullScreen.h"
#include "engine/scene/Members.h"
#include "engine/scene/Screen.h"
#include "engine/ui/Layout.h"

#include <cmath>
#include <numbers>

namespace common {

REGISTER_COMPONENT(EnableDisableDebug)
REGISTER_COMPONENT(FullScreenButton)
REGISTER_COMPONENT(ReachesTop)
REGISTER_COMPONENT(SetSiblingLast, SetSiblings)
REGISTER_COMPONENT(GemStoreAnimationEvent, InjectDataNow)
REGISTER_COMPONENT(IsAnimationOver, OnAnimationEnd)
REGISTER_COMPONENT(EditorSpacer, m_note)
REGISTER_COMPONENT(CurvedHorizontalLayout, radius, angle)
REGISTER_COMPONENT(DestroyObj, m_timer)
REGISTER_COMPONENT(DestroyGameObject, SelfDestruct)
REGISTER_COMPONENT(LayoutRebuild, ForceUpdate)
REGISTER_COMPONENT(ParticleNaNcheck)

namespace {

void LogFullScreenMode()
{
    Log(Format("Full screen mode: {0}", engine::render::IsFullScreen()));
}

}

void EnableDisableDebug::OnEnabled()
{
    Log("ENABLED " + Object()->Name());
}

void EnableDisableDebug::OnDisabled()
{
    Log("DISABLED " + Object()->Name());
}

void FullScreenButton::OnPointerDown(const ui::PointerEventPointer& event)
{
    Button::OnPointerDown(event);
    LogFullScreenMode();
}

void FullScreenButton::OnPointerClick(const ui::PointerEventPointer& event)
{
    Button::OnPointerClick(event);
    LogFullScreenMode();
}

void ReachesTop::OnFirstFrame()
{
    m_height = Object()->Height();
    Fit();
    engine::Screen::OnResized().Add(this, &ReachesTop::Fit);
}

void ReachesTop::Fit()
{
    Object()->SetHeight(std::max(m_height, engine::Screen::Size().y));
}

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

void CurvedHorizontalLayout::OnFrame()
{
    const int count = Object()->ChildCount();
    for (int k = 0; k < count; ++k) {
        const float degrees = count == 1 ? 0 : angle / float(count - 1) * float(k) - angle / 2;
        const float radians = degrees * std::numbers::pi_v<float> / 180;
        Object()->Child(k)->SetLocalPosition({std::sin(radians) * radius, std::cos(radians) * radius, 0});
    }
}

void DestroyObj::OnFrame()
{
    m_timer -= Clock::step * Clock::TimeScale();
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
