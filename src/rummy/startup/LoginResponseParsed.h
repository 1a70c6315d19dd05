#pragma once

#include "rummy/models/RummyUser.h"

#include "cardGames/models/World.h"
#include "common/comm/CommManager.h"
#include "common/rewards/Bonus.h"
#include "common/store/Cashier.h"

#include "engine/data/Json.h"

namespace rummy {

// The parsed login reply. All of it is parsed before any model changes, so an invalid reply changes nothing.
//
//     auto login = LoginResponseParsed::ParseResponse(reply);
//     if (!login.maintenanceMode)
//         login.FillModels();
struct LoginResponseParsed {
    // The match that the player is still in.
    struct ReconnectData {
        std::string gameId;
        std::string tableID;
    };

    // Logs in and fills the model hub, which stays as it was during maintenance. `login` is nullopt after a
    // failure, for which the response has the reason; the caller then tells the player, unless it says that
    // the client already has.
    using Completed =
        std::function<void(const std::optional<LoginResponseParsed>& login, const Response& response)>;
    static void Request(const LoginRequest& login, const Owner* owner, Completed completed);

    // Throws an Error if the reply has no player.
    static LoginResponseParsed ParseResponse(const Json& reply);
    // Fills the model hub, and passes the reply to the features.
    void FillModels() const;

    bool maintenanceMode = false; // if set, the reply has nothing else
    std::shared_ptr<RummyUser> user;
    std::vector<std::shared_ptr<World>> worlds;
    std::optional<ReconnectData> reconnectData;
    std::shared_ptr<Cashier> cashier;
    std::vector<std::shared_ptr<Bonus>> bonuses;
    std::set<std::string> inventory;
    std::vector<std::shared_ptr<VouchersGroup>> vouchers;
    std::shared_ptr<CardDeckModel> preferredDeckModel;

private:
    Json m_reply; // for the plain values and the features
};

}
