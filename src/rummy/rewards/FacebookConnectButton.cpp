#include "common/popups/PopupManager.h"
#include "rummy/startup/LoginRoad.h"

namespace rummy {

// Signs the player in with Facebook, for buttons in popups that promise a gift for it.
class FacebookConnectButton final : public Component {
    COMPONENT(FacebookConnectButton)

    void Connect()
    {
        PopupManager::Instance()->HidePopup();
        LoginRoad::Instance()->FacebookLogin({}, true, false);
    }
};

REGISTER_COMPONENT(FacebookConnectButton, Connect)

}
