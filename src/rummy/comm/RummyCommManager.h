#pragma once

#include "cardGames/comm/CardGamesCommManager.h"

namespace rummy {

struct LoginResponseParsed;

// The main backend with rummy's login, which fills the model hub.
class RummyCommManager final : public CardGamesCommManager {
    COMPONENT(RummyCommManager)

public:
    static Ref<RummyCommManager> Instance() { return CommManager::Instance().As<RummyCommManager>(); }

    // `login` is nullopt after a failure; the caller then tells the player, unless `isReported` says that the
    // client already has. During maintenance the model hub stays as it was.
    using LoginCompleted =
        std::function<void(const std::optional<LoginResponseParsed>& login, bool isReported)>;
    void Login(const LoginRequest& login, const Owner* owner, LoginCompleted completed);

    // For trying out the lobby: rooms without an id get invented stars levels, and every room keeps at most
    // `maxPages` pages.
    bool fakeStarsData = false;
    int maxPages = 3;
};

}
