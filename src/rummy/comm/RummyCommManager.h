#pragma once

#include "cardGames/comm/CardGamesCommManager.h"
#include "common/comm/Query.h"

namespace rummy {

struct LoginResponseParsed;

// The main backend, as rummy uses it.
class RummyCommManager final : public CardGamesCommManager {
    COMPONENT(RummyCommManager)

public:
    static Ref<RummyCommManager> Instance() { return CommManager::Instance().As<RummyCommManager>(); }

    // Comes when the model hub holds all that the server told; or with nothing, if the player could not sign
    // in. During maintenance the hub stays as it was.
    using LoginCompleted = Completed<LoginResponseParsed>;
    void Login(const LoginRequest& login, LoginCompleted completed);
};

}
