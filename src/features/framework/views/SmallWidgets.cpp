/*
 * Hides an object at a touch and measures how much of an object lies on the screen.
 */
#include "features/framework/views/SmallWidgets.h"

#include "engine/scene/Screen.h"
#include "engine/ui/Input.h"
#include "foundation/RectExtensions.h"

namespace features::framework {

REGISTER_COMPONENT(TouchToClosePseudoButton, m_graceTime)
REGISTER_COMPONENT(VisibleOnScreen, m_visibilityThreshold)
REGISTER_COMPONENT(EventTriggerer, OnAwakeEvents, OnStartEvents, OnEnableEvents, OnDisableEvents)

Routine TouchToClosePseudoButton::WaitForTouch()
{
    // Touches are not read during this time, so a tap that begins and ends within it has no
    // effect.
    co_await engine::RealSeconds(m_graceTime);
    while (ui::Input::Instance()->TouchCount() == 0)
        co_await NextFrame();
    Object()->SetActive(false);
}

float VisibleOnScreen::VisibilityOnScreen() const
{
    const Rect all = engine::Screen::BoundsOf(*Object());
    const Vector2 screen = engine::Screen::Size();
    const auto seen = foundation::RectExtensions::Intersects(all, {0, 0, screen.x, screen.y});
    // An object of 200 by 100 with half its width outside gives 10000 / 20000 = 0.5.
    return seen ? seen->width * seen->height / (all.width * all.height) : 0;
}

}
