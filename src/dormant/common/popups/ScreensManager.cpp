/*
 * Holds the one screen that is shown and swaps it for another. ShowScreen hides the current screen
 * first, so the old close delegate runs before the new screen appears. A session timeout hides the
 * screen too.
 */
#include "dormant/common/popups/ScreensManager.h"

#include "common/base/Log.h"
#include "common/services/BackgroundController.h"
#include "engine/scene/Members.h"

namespace common {

REGISTER_COMPONENT(ScreensManager, HideScreen)

void ScreensManager::OnFirstFrame()
{
    if (const auto background = BackgroundController::Instance())
        background->OnSessionTimeout.Add(this, &ScreensManager::HideScreen);
}

void ScreensManager::ShowScreen(const Ref<SceneObject>& screen, ScreenClosedDelegate closeDelegate)
{
    HideScreen();
    m_screenBase = screen ? screen->Get<ScreenBase>() : nullptr;
    if (!m_screenBase)
        return;
    Log("SCREEN --- Showing Screen: " + screen->Name());
    OnScreenShown.Raise(true);
    m_screenBase->Show(this, std::move(closeDelegate));
}

void ScreensManager::HideScreen()
{
    // The member is cleared before Close, so a close delegate already sees IsScreenShown as false,
    // and calling HideScreen from it doesn't close the screen twice.
    if (const auto screen = std::exchange(m_screenBase, nullptr)) {
        Log("SCREEN --- Hiding Screen: " + screen->Object()->Name());
        screen->Close();
    }
    // Raised even if no screen was open. Replacing a screen therefore raises false, then true.
    OnScreenShown.Raise(false);
}

}
