#pragma once

#include "cardGames/rewards/BonusController.h"
#include "foundation/SignIn.h"

#include <string>

namespace cardGames {

// Claims what the game collects by itself: the bonus code of a link that the player has followed, and the
// gifts that a login offers, for such a code and for what the player has earned meanwhile, as in a season
// that has ended. A code that comes before the login goes with it.
class LinkGifts final : public Component, public SingleInstance<LinkGifts> {
    COMPONENT(LinkGifts)

public:
    // Call these after the features have asked for what the player owns. An answer that contains a gift
    // already would count it twice.
    void ClaimThoseOfLogin();
    void ClaimFollowed(); // The link may have come while a login was on its way.
    // A code that the server does not judge is claimed once more, after the player's next login.
    void ClaimCode(const std::string& code, bool mayRepeat = true);

protected:
    void OnCreated() override;

private:
    void Claim(const BonusController::Claim& claim, bool mayRepeat = false);

    struct UnjudgedCode {
        std::string code;
        foundation::SignIn signIn; // during which it was claimed
    };
    std::vector<UnjudgedCode> m_unjudgedCodes;
};

}
