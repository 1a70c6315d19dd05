#pragma once

#include "engine/core/Enum.h"
#include "engine/core/Instance.h"
#include "engine/core/Routine.h"
#include "engine/scene/Component.h"

#include <functional>
#include <string>

namespace common {

// What views need to know of the screen's shape, and the popups for what can go wrong on any screen.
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
    // All in canvas units: what the canvas is made for, the screen, and the canvas itself, on a wide
    // screen as if it were 1080 high.
    float Scaler_x = 1920;
    float Scaler_y = 1080;
    float Scaler_width = 1920;
    float Scaler_height = 1080;
    float Actual_width = 1920;
    float Actual_height = 1080;

    // One at a time, in place of all other popups.
    void ShowNetworkError(Action button_action, const std::string& message,
                          const std::string& button_caption);
    void ShowMaintenancePopup();
    // In real time.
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
