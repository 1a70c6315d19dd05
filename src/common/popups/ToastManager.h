#pragma once

#include "engine/core/Event.h"
#include "engine/scene/Instance.h"
#include "engine/scene/Routine.h"
#include "engine/scene/Template.h"

#include <optional>
#include <string>

namespace engine::ui {
class CanvasGroup;
}
namespace common {

class ToastBase;

// Shows short messages that close on their own, one at a time. An instant toast replaces the current one; the
// others are refused while a toast is shown and shortly after.
class ToastManager : public Component, public SingleInstance<ToastManager> {
    COMPONENT(ToastManager)

public:
    // Times are in seconds, and lengths in canvas units.
    static constexpr double openTime = 0.35;
    static constexpr double showTime = 1.5; // at least, if the caller names no time
    static constexpr double timePerWord = 0.3;
    static constexpr double closeTime = 0.2;
    static constexpr double minTimeBetweenToasts = 2;
    static constexpr float defaultCharWidth = 26.2F;
    static constexpr float defaultMarginsWidth = 107;

    static inline Event<> ToastOpen;
    static inline Event<> ToastDenied;
    static inline Event<> ToastClose;

    // A time of 0 selects what the message takes to read.
    void ShowInstantToast(const std::string& message, double time = 0, bool forceCleanUp = false);
    void ShowOneLinerToast(const std::string& message, double time = 0);
    void ShowMultiLineToast(const std::string& message, float width,
                            const std::optional<Vector3>& position = {}, float height = 0, double time = 0);
    void HideToast();
    virtual void RemoveToast(); // at once
    void OnToastClosed(const Ref<ToastBase>& toast);
    void ForceDestroyToast();

    bool IsToastShown() const { return bool(m_activeToast); }
    bool CanShowToast() const { return m_canShowToast; }
    const Ref<ui::CanvasGroup>& CanvasGroup() const { return m_canvasGroup; }

protected:
    void OnCreated() override;
    void OnFirstFrame() override;

private:
    bool IsRefused();
    Ref<ToastBase> MakeToast();
    void Opened(const std::string& message, double time);
    void AllowToasts();
    Routine CloseAfter(double seconds, Ref<ToastBase> toast);
    Routine CleanUpLater();
    Routine DenyToasts();

    TemplatePointer m_toastPrefab;
    Ref<ToastBase> m_activeToast;
    Ref<ui::CanvasGroup> m_canvasGroup;
    Routine m_denial;
    bool m_canShowToast = true;
};

}
