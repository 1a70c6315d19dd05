#include "common/popups/ToastManager.h"

#include "common/base/Log.h"
#include "common/popups/ToastBase.h"
#include "common/services/BackgroundController.h"
#include "engine/scene/Members.h"
#include "engine/ui/CanvasGroup.h"

namespace common {

REGISTER_COMPONENT(ToastManager, toastPrefab, HideToast, RemoveToast)

void ToastManager::OnCreated()
{
    m_canvas_group = Get<ui::CanvasGroup>();
}

void ToastManager::OnFirstFrame()
{
    if (const auto background = BackgroundController::Instance())
        background->OnGoingToBackground.Add(this, &ToastManager::RemoveToast);
}

Ref<ToastBase> ToastManager::MakeToast()
{
    activeToast = toastPrefab->Make(Object())->Get<ToastBase>();
    return activeToast;
}

void ToastManager::Opened(double time)
{
    ToastOpen.Raise();
    CloseAfter(time > 0 ? time : SHOW_TIME, activeToast);
}

void ToastManager::ShowInstantToast(const std::string& message, double time, bool forceCleanUp)
{
    if (activeToast) {
        HideToast();
        AllowToasts();
    }
    const auto toast = MakeToast();
    toast->AutoSetup(message);
    toast->ShowImmediately(this);
    Opened(time);
    if (forceCleanUp)
        CleanUpLater();
}

bool ToastManager::IsRefused()
{
    const bool refused = activeToast || !m_canShowToast;
    if (refused)
        ToastDenied.Raise();
    return refused;
}

void ToastManager::ShowOneLinerToast(const std::string& message, double time)
{
    if (IsRefused())
        return;
    const auto toast = MakeToast();
    toast->AutoSetup(message);
    toast->Show(this);
    Opened(time);
}

void ToastManager::ShowMultiLineToast(const std::string& message, float width,
                                      const std::optional<Vector3>& position, float heigth, double time)
{
    if (IsRefused())
        return;
    const auto toast = MakeToast();
    toast->Setup(message, width, position, heigth);
    toast->Show(this);
    Opened(time);
}

void ToastManager::HideToast()
{
    if (!activeToast)
        return;
    Log("TOAST --- Closing Toast: " + activeToast->Text());
    activeToast->Close();
}

void ToastManager::Withdraw(const std::string& message)
{
    if (activeToast && activeToast->Text() == message)
        HideToast();
}

void ToastManager::RemoveToast()
{
    AllowToasts();
    ForceDestroyToast();
}

void ToastManager::OnToastClosed(const Ref<ToastBase>& toast)
{
    if (toast)
        toast->Object()->Destroy();
    ToastClose.Raise();
    m_denial = DenyToasts();
}

void ToastManager::ForceDestroyToast()
{
    for (const auto& child : Object()->Children())
        engine::Destroy(child);
}

// Cancels the timers of earlier toasts.
void ToastManager::AllowToasts()
{
    StopAllRoutines();
    m_canShowToast = true;
}

Routine ToastManager::CloseAfter(double seconds, Ref<ToastBase> toast)
{
    co_await Seconds(seconds);
    if (toast)
        toast->Close();
}

Routine ToastManager::CleanUpLater()
{
    co_await Seconds(SHOW_TIME);
    ForceDestroyToast();
}

Routine ToastManager::DenyToasts()
{
    m_canShowToast = false;
    co_await Seconds(MIN_TIME_BETWEEN_TOASTS);
    m_canShowToast = true;
}

}
