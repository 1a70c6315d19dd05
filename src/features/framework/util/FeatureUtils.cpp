/*
 * Helps views to clear an object's children, wait for a click, test a position and lift an object
 * above the rest. The lift is a canvas that PulledUI adds when it is built and destroys when it
 * goes.
 */
#include "features/framework/util/FeatureUtils.h"

#include "engine/scene/Screen.h"
#include "engine/ui/Canvas.h"

namespace features::framework {

namespace {

constexpr int highestOrder = 32767;

}

void FeatureUtils::DestroyChildren(const Ref<SceneObject>& parent)
{
    for (const auto& child : parent->Children())
        child->Destroy();
}

Task<> FeatureUtils::WaitForClick(Event<>& click, double maxWaitTime)
{
    // Owns the subscription for as long as the coroutine lives, so that after a timeout no click
    // writes to isClicked any more.
    const Owner listener;
    bool isClicked = false;
    click.Add(&listener, [&isClicked] { isClicked = true; });
    const auto isOver = [&isClicked] { return isClicked; };
    co_await Until(isOver, maxWaitTime);
}

bool FeatureUtils::IsUIFullyInsideCanvas(const Ref<SceneObject>& object)
{
    const Vector2 screen = engine::Screen::Size();
    return Rect{0, 0, screen.x, screen.y}.Contains(engine::Screen::FromWorld(object->Position()));
}

PulledUI::PulledUI(const Ref<SceneObject>& object)
{
    const auto canvas = object->Add<ui::Canvas>();
    canvas->SetOverrides(true);
    canvas->SetOrder(highestOrder);
    m_canvas = canvas;
}

PulledUI::~PulledUI()
{
    // The object may have been destroyed first, and its canvas with it.
    if (m_canvas)
        m_canvas->Destroy();
}

}
