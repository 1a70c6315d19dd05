#pragma once

#include "engine/core/Enum.h"
#include "engine/core/Instance.h"
#include "engine/core/Routine.h"
#include "engine/scene/Component.h"

#include <functional>
#include <string>

namespace common {

// Provides the screen's dimensions to views, and shows the error popups that can appear on any screen.
class ViewManager final : public Component,
                          public SingleInstance<ViewManager, engine::InstancePolicy::FirstStays> {
    COMPONENT(ViewManager)

public:
    enum class ScreenAspectRatio { _4_3, _16_9, Wide };
    using Action = std::function<void()>;

    // Measures the lobby's canvas, once there is one.
    void ReadAndSetScalerInfo();
    ScreenAspectRatio AspectRatio = ScreenAspectRatio::_16_9;
    bool Aspect43() const { return AspectRatio == ScreenAspectRatio::_4_3; }
    // In canvas units: the reference resolution, the screen's size, and the canvas's size, which on a wide
    // screen is scaled to a height of 1080.
    float Scaler_x = 1920;
    float Scaler_y = 1080;
    float Scaler_width = 1920;
    float Scaler_height = 1080;
    float Actual_width = 1920;
    float Actual_height = 1080;

    // Shows one network error at a time, and replaces all other popups.
    void ShowNetworkError(Action button_action, const std::string& message,
                          const std::string& button_caption);
    void ShowMaintenancePopup();
    // The delay is in real time.
    Routine DelayAction(double delay, Action action);

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    static void HandleLog(const std::string& error);

    bool isNetworkErrorShown = false;
};

ENUM_NAMES(ViewManager::ScreenAspectRatio, _4_3, _16_9, Wide)

}
