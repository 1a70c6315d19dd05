#pragma once

#include "cardGames/rewards/BonusController.h"

#include <string>
#include <vector>

namespace cardGames {

// Claims the bonus codes of links that the player has followed, and the gifts that a login offers: for such a
// code, and what the player has earned meanwhile, as in a season that has ended. A
// code stays on disk until the server has paid or refused it. It belongs to the player who is signed in when
// the link is followed, or else to the next one who signs in.
class LinkGifts final : public Component, public SingleInstance<LinkGifts> {
    COMPONENT(LinkGifts)

public:
    void Add(const std::string& code);

    // The code that goes with the next login, or an empty text. One that belongs to a player is no other
    // account's.
    static std::string CodeForLogin();
    // The reply answers the code: it offers the gift, or has paid it, or the server doesn't take the code.
    static void OnLogin(const std::string& code);

protected:
    void OnCreated() override;

private:
    void ClaimAll();
    void Claim(const BonusController::Claim& claim);
};

}
