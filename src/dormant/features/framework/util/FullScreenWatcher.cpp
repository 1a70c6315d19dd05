/*
 * Compares the window's state with that of the previous frame and raises the event when they
 * differ. OnEnabled records the starting state, so enabling alone raises nothing.
 */
#include "dormant/features/framework/util/FullScreenWatcher.h"

#include "engine/render/FullScreen.h"

namespace features::framework {

REGISTER_COMPONENT(FullScreenWatcher)

bool FullScreenWatcher::IsFullScreen()
{
    return engine::render::IsFullScreen();
}

void FullScreenWatcher::OnFrame()
{
    const bool isFullScreen = IsFullScreen();
    if (std::exchange(m_isFullScreen, isFullScreen) != isFullScreen)
        OnFullScreenChange.Raise();
}

}
