#pragma once

#include "engine/core/Enum.h"
#include "engine/scene/Component.h"
#include "engine/scene/Instance.h"
#include "engine/scene/Routine.h"

#include <functional>
#include <string>

namespace common {

// Provides the screen's dimensions to views, and shows the error popups that can appear on any screen.
class ViewManager final : public Component,
                          public SingleInstance<ViewManager, engine::InstancePolicy::FirstStays> {
    COMPONENT(ViewManager)

public:
    enum class ScreenAspectRatio { Ratio4x3, Ratio16x9, Wide };
    using Action = std::function<void()>;

    // Measures the lobby's canvas, once there is one.
    void ReadAndSetScalerInfo();
    ScreenAspectRatio aspectRatio = ScreenAspectRatio::Ratio16x9;
    bool Aspect43() const { return aspectRatio == ScreenAspectRatio::Ratio4x3; }
    // In canvas units: the reference resolution, the screen's size, and the canvas's size, which on a wide
    // screen is scaled to a height of 1080.
    float scalerX = 1920;
    float scalerY = 1080;
    float scalerWidth = 1920;
    float scalerHeight = 1080;
    float actualWidth = 1920;
    float actualHeight = 1080;

    // Shows one network error at a time, in front of the popup that waits for the answer. Its button runs the
    // actions of all failures that have come until then.
    void ShowNetworkError(Action buttonAction, const std::string& message, const std::string& buttonCaption);
    void ShowMaintenancePopup();
    // The delay is in real time.
    Routine DelayAction(double delay, Action action);

protected:
    void OnFirstFrame() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void OnNetworkErrorRead();
    static void HandleLog(const std::string& error);
    Routine RunAfterLostSession(Action action);

    bool m_isNetworkErrorShown = false;
    std::vector<Action> m_afterNetworkError;
};

ENUM_NAMES(ViewManager::ScreenAspectRatio, Ratio4x3, Ratio16x9, Wide)

}
