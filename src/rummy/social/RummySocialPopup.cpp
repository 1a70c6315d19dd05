#include "cardGames/social/SocialPopup.h"
#include "rummy/startup/LoginRoad.h"

namespace rummy {

// The social popup, with the lobby's way of signing in.
class RummySocialPopup final : public SocialPopup {
    COMPONENT(RummySocialPopup)

    void HandleClickConnectToFacebook(Callback<bool> done) override
    {
        LoginRoad::Instance()->FacebookLogin(std::move(done), true, false);
    }
};

REGISTER_COMPONENT(RummySocialPopup)

}
