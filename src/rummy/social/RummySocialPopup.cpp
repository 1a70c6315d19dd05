#include "cardGames/social/SocialPopup.h"
#include "rummy/startup/LobbyController.h"

namespace rummy {

// The social popup, with the lobby's way of signing in.
class RummySocialPopup final : public SocialPopup {
    COMPONENT(RummySocialPopup)

    void HandleClickConnectToFacebook(Callback<bool> done) override
    {
        LobbyController::Instance()->FacebookLogin(std::move(done), true, false);
    }
};

REGISTER_COMPONENT(RummySocialPopup)

}
