#pragma once

#include "common/popups/PopupBase.h"
#include "foundation/Callback.h"

namespace cardGames {

// Covers the table while the connection to the game server is lost. It offers a button once the automatic
// attempts have failed, and closes itself when the connection is back.
class DisconnectedPopup final : public PopupBase {
    COMPONENT(DisconnectedPopup)

public:
    void Init(Callback<> buttonAction); // a new attempt to connect
    void Button_Reconnect_Clicked();
    void OnBackButtonClicked() override {}

protected:
    void OnCreated() override;

private:
    void ShowDisconnection();
    void ShowReconnectButton(bool stillTrying);
    void HidePopup();

    Ref<ui::LabelBase> m_titleText;
    Ref<ui::LabelBase> m_bodyText;
    Ref<SceneObject> m_disconnectedIcon;
    Ref<SceneObject> m_reconnectButton;
    Callback<> m_buttonAction;
};

}
