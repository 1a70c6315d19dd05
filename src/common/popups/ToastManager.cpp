/*
 * Makes toasts from a template as children of its own object and times their end. A request passes
 * IsRefused, unless it is an instant one, then MakeToast, the toast's setup and its showing, and
 * Opened starts the timer that closes it. After its closing animation the toast calls
 * OnToastClosed, which destroys it and begins a pause during which ordinary requests are refused.
 */
#include "common/popups/ToastManager.h"

#include "common/base/Log.h"
#include "common/popups/ToastBase.h"
#include "common/services/BackgroundController.h"
#include "engine/scene/Members.h"
#include "engine/ui/CanvasGroup.h"

namespace common {

REGISTER_COMPONENT(ToastManager, m_toastPrefab, HideToast, RemoveToast)

void ToastManager::OnCreated()
{
    m_canvasGroup = Get<ui::CanvasGroup>();
}

void ToastManager::OnFirstFrame()
{
    // Going to the background removes toasts without their closing animation.
    if (const auto background = BackgroundController::Instance())
        background->OnGoingToBackground.Add(this, &ToastManager::RemoveToast);
}

Ref<ToastBase> ToastManager::MakeToast()
{
    m_activeToast = m_toastPrefab->Make(Object())->Get<ToastBase>();
    return m_activeToast;
}

void ToastManager::Opened(const std::string& message, double time)
{
    ToastOpen.Raise();
    const auto words = 1 + std::ranges::count(message, ' ');
    // Words are counted as spaces plus one. Four words would take 1.2 seconds, so they get the
    // minimum of 1.5, while ten get 3. The time includes the opening animation.
    CloseAfter(time > 0 ? time : std::max(showTime, double(words) * timePerWord), m_activeToast);
}

void ToastManager::ShowInstantToast(const std::string& message, double time, bool forceCleanUp)
{
    // The old toast plays its closing animation while the new one is already shown. AllowToasts
    // stops the old timer.
    if (m_activeToast) {
        HideToast();
        AllowToasts();
    }
    const auto toast = MakeToast();
    toast->AutoSetup(message);
    toast->ShowImmediately(this);
    Opened(message, time);
    if (forceCleanUp)
        CleanUpLater();
}

// Raises ToastDenied as a side effect, so it is called once per request.
bool ToastManager::IsRefused()
{
    const bool refused = m_activeToast || !m_canShowToast;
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
    Opened(message, time);
}

void ToastManager::ShowMultiLineToast(const std::string& message, float width,
                                      const std::optional<Vector3>& position, float height, double time)
{
    if (IsRefused())
        return;
    const auto toast = MakeToast();
    toast->Setup(message, width, position, height);
    toast->Show(this);
    Opened(message, time);
}

void ToastManager::HideToast()
{
    if (!m_activeToast)
        return;
    Log("Closing the toast: " + m_activeToast->Text());
    m_activeToast->Close();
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
    // This also takes replaced toasts that are still closing, because they are children as well.
    for (const auto& child : Object()->Children())
        engine::Destroy(child);
}

// Cancels the timers of earlier toasts.
void ToastManager::AllowToasts()
{
    // This also stops a running DenyToasts before it can lift its own ban, so the flag has to be
    // set here.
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
    // Counts showTime even if the message was given another time, and then destroys without an
    // animation.
    co_await Seconds(showTime);
    ForceDestroyToast();
}

Routine ToastManager::DenyToasts()
{
    m_canShowToast = false;
    // The pause starts when the closing animation has ended, not when the closing begins.
    co_await Seconds(minTimeBetweenToasts);
    m_canShowToast = true;
}

}
