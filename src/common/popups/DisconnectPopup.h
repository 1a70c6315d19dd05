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

    virtual void Init(const std::string& title, const std::string& message, const std::string& buttonText,
                      Action closeAction, bool useRedButton, bool closeOnReconnect, bool useBlueButton);
    void SetMessage(const std::string& message);
    void SetSupportOnClickAction(Action goSupportAction);
    void CloseOnReconnectCall();
    void OnBack() override {}

private:
    Ref<ui::LabelBase> m_titleText;
    Ref<ui::LabelBase> m_bodyText;
    Ref<SceneObject> m_button; // the red one
    // Not every template has these.
    Ref<SceneObject> m_greenButton;
    Ref<SceneObject> m_blueButton; // for support
};

}
