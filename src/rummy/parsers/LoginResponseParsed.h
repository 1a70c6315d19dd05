#pragma once

#include "rummy/models/RummyUser.h"

#include "cardGames/models/ItemsInventory.h"
#include "cardGames/models/World.h"
#include "cardGames/parsers/CardGamesModelParser.h"

namespace rummy::parsers {

// What the server tells at a login. All of it is read before any of it counts: a reply that makes no sense
// changes nothing.
//
//     auto login = LoginResponseParsed::ParseResponse(reply);
//     if (!login.maintenanceMode)
//         login.FillModels();
struct LoginResponseParsed {
    using Json = engine::data::Json;
    using Parser = cardGames::parsers::CardGamesModelParser;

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
    std::shared_ptr<models::RummyUser> user;
    std::vector<std::shared_ptr<cardGames::models::World>> worlds;
    std::optional<ReconnectData> reconnectData;
    std::shared_ptr<common::models::Cashier> cashier;
    std::vector<std::shared_ptr<common::models::Bonus>> bonuses;
    std::set<std::string> inventory;
    std::vector<std::shared_ptr<common::models::VouchersGroup>> vouchers;
    Parser::Missions missions;
    std::optional<Parser::Contests> contests; // without any the old ones stay
    std::vector<cardGames::models::ClaimContestData> contests_to_claim_list;
    std::shared_ptr<common::models::CardDeckModel> preferedDeckModel;

private:
    Json m_reply; // for the plain values
};

}
