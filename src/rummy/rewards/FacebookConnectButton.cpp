#include "rummy/startup/LobbyController.h"

namespace rummy {

// Signs the player in with Facebook, for buttons in popups that promise a gift for it.
class FacebookConnectButton final : public Component {
    COMPONENT(FacebookConnectButton)

    void Connect()
    {
        PopupManager::Instance()->HidePopup();
        LobbyController::Instance()->FacebookLogin({}, true, false);
    }
};

REGISTER_COMPONENT(FacebookConnectButton, Connect)

}
