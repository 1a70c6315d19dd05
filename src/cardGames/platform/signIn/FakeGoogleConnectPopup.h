#pragma once

#include "common/popups/PopupBase.h"

namespace engine::ui {
class InputField;
}

namespace cardGames {

// Lets a tester type the id of the account to sign in with, in place of the sign-in service's own window.
class FakeGoogleConnectPopup final : public PopupBase {
    COMPONENT(FakeGoogleConnectPopup)

public:
    using Chosen = std::function<void(const std::string& id)>; // empty if the sign-in is to fail

    void Init(Chosen chosen) { m_chosen = std::move(chosen); }
    void OnConnect();
    void OnFail() { CloseWith(""); }
    void OnClose() override { OnFail(); }

private:
    void CloseWith(const std::string& id);

    Ref<ui::InputField> m_googleIDStringText;
    Chosen m_chosen;
};

}
