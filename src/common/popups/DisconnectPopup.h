#pragma once

#include "common/popups/PopupBase.h"

#include <string>

namespace engine::ui {
class LabelBase;
}

namespace common {

// Says that the connection is lost, or that another device has taken the session over. The caller supplies
// the button's action, and also closes the popup.
class DisconnectPopup final : public PopupBase {
    COMPONENT(DisconnectPopup)

public:
    using Action = std::function<void()>;

    virtual void Init(const std::string& title, const std::string& message, const std::string& button_text,
                      Action close_action, bool useRedButton, bool CloseOnReconnect, bool useBlueButon);
    void SetSupportOnClickAction(Action go_support_action);
    void CloseOnReconnectCall();
    void OnBackButtonClicked() override {}

private:
    Ref<ui::LabelBase> m_title_text;
    Ref<ui::LabelBase> m_body_text;
    Ref<SceneObject> m_button; // the red one
    // Not every template has these.
    Ref<SceneObject> m_green_button;
    Ref<SceneObject> m_blue_button; // for support
};

}
