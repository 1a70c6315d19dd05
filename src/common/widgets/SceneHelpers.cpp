/*
 * Small components that act on their object or report window state. ReachesTop refits its height
 * whenever the screen is resized, while CurvedHorizontalLayout places the children anew in
 * OnFrame, so changes to radius, angle or child count need no call.
 */
#include "common/widgets/SceneHelpers.h"

#include "common/base/Log.h"
#include "engine/render/FullScreen.h"
#include "engine/scene/Members.h"
#include "engine/scene/Screen.h"

#include <cmath>
#include <numbers>

namespace common {

REGISTER_COMPONENT(FullScreenButton)
REGISTER_COMPONENT(ReachesTop)
REGISTER_COMPONENT(CurvedHorizontalLayout, radius, angle)

namespace {

void LogFullScreenMode()
{
    Log(Format("Full screen mode: {0}", engine::render::IsFullScreen()));
}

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
    // The initial height is kept as the lower limit, so a later Fit can shrink the object again
    // after a tall window.
    m_height = Object()->Height();
    Fit();
    engine::Screen::OnResized().Add(this, &ReachesTop::Fit);
}

void ReachesTop::Fit()
{
    Object()->SetHeight(std::max(m_height, engine::Screen::Size().y));
}

void CurvedHorizontalLayout::OnFrame()
{
    const int count = Object()->ChildCount();
    for (int k = 0; k < count; ++k) {
        // Three children at angle 90 get -45, 0 and 45 degrees. A single child gets 0, which also
        // avoids a division by zero.
        const float degrees = count == 1 ? 0 : angle / float(count - 1) * float(k) - angle / 2;
        const float radians = degrees * std::numbers::pi_v<float> / 180;
        Object()->Child(k)->SetLocalPosition({std::sin(radians) * radius, std::cos(radians) * radius, 0});
    }
}

}
