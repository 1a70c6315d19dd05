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

void ScreensManager::ShowScreen(const Ref<SceneObject>& screen, ScreenClosedDelegate close_delegate)
{
    HideScreen();
    m_screen_base = screen ? screen->Get<ScreenBase>() : nullptr;
    if (!m_screen_base)
        return;
    Log("SCREEN --- Showing Screen: " + screen->Name());
    OnScreenShown.Raise(true);
    m_screen_base->Show(this, std::move(close_delegate));
}

void ScreensManager::HideScreen()
{
    if (const auto screen = std::exchange(m_screen_base, nullptr)) {
        Log("SCREEN --- Hiding Screen: " + screen->Object()->Name());
        screen->Close();
    }
    OnScreenShown.Raise(false);
}

}
