/*
 * Measures the lobby's canvas, shows notices about the network and maintenance, and reports logged
 * errors. Network errors share one message: ShowNetworkError collects the buttons' actions, and
 * OnNetworkErrorRead runs them together once the message has closed. If the session is lost, no
 * message opens and the action waits in RunAfterLostSession instead. The error listener is in
 * place only while the component is enabled.
 */
#include "common/popups/ViewManager.h"

#include "common/base/LowerCase.h"
#include "common/comm/GameServerManager.h"
#include "common/popups/PopupManager.h"
#include "common/popups/SimplePopups.h"
#include "engine/core/Console.h"
#include "engine/core/ErrorBoundary.h"
#include "engine/core/Jobs.h"
#include "engine/device/CrashReports.h"
#include "engine/scene/Members.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Screen.h"
#include "foundation/SignIn.h"

namespace common {

REGISTER_COMPONENT(ViewManager, ReadAndSetScalerInfo)

void ViewManager::OnFirstFrame()
{
    // The message may have been removed before it was shown.
    if (const auto popups = PopupManager::Instance())
        popups->OnLastPopupClosed.Add(this, &ViewManager::OnNetworkErrorRead);
}

void ViewManager::ReadAndSetScalerInfo()
{
    const auto roots = engine::AllRoots();
    const auto canvas =
        std::ranges::find_if(roots, [](const auto& root) { return root->Name() == "Lobby Canvas"; });
    if (canvas == roots.end())
        return;
    const Vector2 screen = engine::Screen::Size();
    const float aspect = screen.x / screen.y;
    // A screen of 2400 by 1080 has 2.22 and is wide; 1024 by 768 has 1.33 and counts as 4 to 3.
    // Between the limits, and in portrait, aspectRatio keeps the value it had.
    if (aspect > 1.7777778F)
        aspectRatio = ScreenAspectRatio::Wide;
    else if (aspect >= 1 && aspect <= 1.3533334F)
        aspectRatio = ScreenAspectRatio::Ratio4x3;

    scalerWidth = screen.x;
    scalerHeight = screen.y;
    const Vector2 size = (*canvas)->Size();
    // On wide screens the size is converted to a height of 1080: a canvas of 1600 by 720 is scaled
    // by 1.5 to 2400 by 1080.
    const float scale = aspectRatio == ScreenAspectRatio::Wide ? 1080 / size.y : 1;
    actualWidth = size.x * scale;
    actualHeight = size.y * scale;
}

void ViewManager::ShowNetworkError(Action buttonAction, const std::string& message,
                                   const std::string& buttonCaption)
{
    const auto popups = PopupManager::Instance();
    if (popups->IsSessionLost()) {
        RunAfterLostSession(std::move(buttonAction));
        return;
    }
    // The action is stored before the check below, so an error that comes while the message is
    // open still gets its action run.
    if (buttonAction)
        m_afterNetworkError.push_back(std::move(buttonAction));
    // The flag alone is not enough: it can outlast a message that was removed unseen, and then a
    // new one has to be shown.
    if (m_isNetworkErrorShown && popups->IsPopupShown())
        return;
    m_isNetworkErrorShown = true;
    popups->ShowMessagePopup(message, PopupManager::AddMode::ShowAndKeepVisible, true,
                             {this, &ViewManager::OnNetworkErrorRead}, buttonCaption);
}

void ViewManager::OnNetworkErrorRead()
{
    m_isNetworkErrorShown = false;
    // The list is emptied before the actions run, so one that fails again adds to a new list
    // instead of the one being walked. It also makes a second call harmless, as both the message's
    // closing and OnLastPopupClosed lead here.
    for (const Action& action : std::exchange(m_afterNetworkError, {}))
        engine::Guarded(&typeid(*this), "network error's button", action);
}

// Only a new login leads on, so nothing takes the place of that notice, and a request that is repeated before
// would fail again. A lost connection's notice closes without a login.
Routine ViewManager::RunAfterLostSession(Action action)
{
    // The sign-in is captured when the wait begins, so the check concerns that one and not a later
    // one.
    const auto isAnswered = [before = foundation::SignIn()] {
        const auto server = GameServerManager::Instance();
        return !before.IsPresent() ||
               (server && server->connected && !PopupManager::Instance()->IsSessionLost());
    };
    co_await Until(isAnswered);
    if (action)
        action();
}

void ViewManager::ShowMaintenancePopup()
{
    PopupManager::Instance()->Show<MaintenancePopup>(PopupManager::AddMode::ShowAndRemove);
}

Routine ViewManager::DelayAction(double delay, Action action)
{
    co_await RealSeconds(delay);
    if (action)
        action();
}

void ViewManager::OnEnabled()
{
    // The error is copied into the job, which may run after the listener has returned. Neither
    // lambda captures the component.
    engine::console::SetErrorListener(
        [](const std::string& error) { engine::Post([error] { HandleLog(error); }); });
}

void ViewManager::OnDisabled()
{
    engine::console::SetErrorListener({});
}

// Uploads errors, except those caused by the player's network.
void ViewManager::HandleLog(const std::string& error)
{
    // The parts below must be written in lower case to match: "Download failed: timeout" contains
    // the second one and is not reported.
    const std::string text = LowerCase(error);
    const bool isExpected = std::ranges::any_of(
        std::initializer_list<const char*>{"bad request", "download failed", "same files is already loaded"},
        [&](const char* part) { return text.find(part) != text.npos; });
    if (const auto reports = engine::device::CrashReports::Instance(); reports && !isExpected)
        reports->ReportError(error, "");
}

}
