#pragma once

#include "rummy/models/RummyUser.h"

#include "cardGames/models/CardGamesModelParser.h"
#include "cardGames/models/ItemsInventory.h"
#include "cardGames/models/World.h"

namespace rummy {

// What the server tells at a login. All of it is read before any of it counts: a reply that makes no sense
// changes nothing.
//
//     auto login = LoginResponseParsed::ParseResponse(reply);
//     if (!login.maintenanceMode)
//         login.FillModels();
struct LoginResponseParsed {
    using Parser = CardGamesModelParser;

    // The game in which the player still sits.
    struct ReconnectData {
        std::string m_gameId;
        std::string m_tableID;
    };

    // An Error when there is no player in it.
    static LoginResponseParsed ParseResponse(const Json& reply);
    // Hands everything over that has a place in the model hub, and the rest to whom it concerns.
    void FillModels() const;

    bool maintenanceMode = false; // nobody can play now, and nothing else was told
    std::shared_ptr<RummyUser> user;
    std::vector<std::shared_ptr<World>> worlds;
    std::optional<ReconnectData> reconnectData;
    std::shared_ptr<Cashier> cashier;
    std::vector<std::shared_ptr<Bonus>> bonuses;
    std::set<std::string> inventory;
    std::vector<std::shared_ptr<VouchersGroup>> vouchers;
    Parser::Missions missions;
    std::optional<Parser::Contests> contests; // without any the old ones stay
    std::vector<ClaimContestData> contests_to_claim_list;
    std::shared_ptr<CardDeckModel> preferedDeckModel;

private:
    Json m_reply; // for the plain values
};

}
