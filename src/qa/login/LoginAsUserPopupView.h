#pragma once

#include "common/popups/PopupBase.h"

namespace engine::ui {
class InputField;
}

namespace qa {

// Asks a tester for the id of the player to sign in as, or offers the way back.
class LoginAsUserPopupView final : public PopupBase {
    COMPONENT(LoginAsUserPopupView)

public:
    void OnLoginAsUser();
    void OnLogout();

protected:
    void OnCreated() override;

private:
    Ref<ui::InputField> m_userID;
    Ref<SceneObject> m_logInView;
    Ref<SceneObject> m_logOutView;
};

}
