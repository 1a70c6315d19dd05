#pragma once

#include "cardGames/comm/CardGamesCommManager.h"
#include "common/comm/Query.h"

namespace rummy::parsers {
struct LoginResponseParsed;
}

namespace rummy::comm {

// The main backend, as rummy uses it.
class RummyCommManager final : public cardGames::comm::CardGamesCommManager {
    COMPONENT(RummyCommManager)

public:
    static engine::Ref<RummyCommManager> Instance() { return CommManager::Instance().As<RummyCommManager>(); }

    // Comes when the model hub holds all that the server told; or with nothing, if the player could not sign
    // in. During maintenance the hub stays as it was.
    using LoginCompleted = common::comm::Completed<parsers::LoginResponseParsed>;
    void Login(const common::comm::LoginRequest& login, LoginCompleted completed);
};

}
