#pragma once

#include "rummy/models/RummyUser.h"

#include "cardGames/contests/Contest.h"
#include "cardGames/leftovers/Leftovers.h"
#include "cardGames/matchReports/MatchReport.h"
#include "cardGames/missions/Mission.h"
#include "cardGames/models/World.h"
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

    // Throws an Error if the reply has no player.
    static LoginResponseParsed ParseResponse(const Json& reply);
    // Fills the model hub, and passes the remaining data to the controllers concerned.
    void FillModels() const;

    bool maintenanceMode = false; // if set, the reply has nothing else but a notice
    std::string notice;           // what the server tells the player about its own state, or empty
    std::shared_ptr<RummyUser> user;
    std::vector<std::shared_ptr<World>> worlds;
    std::optional<ReconnectData> reconnectData;
    std::shared_ptr<Cashier> cashier;
    std::vector<std::shared_ptr<Bonus>> bonuses;
    std::set<std::string> inventory;
    std::vector<std::shared_ptr<VouchersGroup>> vouchers;
    Missions missions;
    std::optional<std::vector<std::shared_ptr<Contest>>> contests; // without any the old ones stay
    std::vector<ClaimContestData> contestsToClaimList;
    Leftovers leftovers;
    std::vector<MatchReport> matchReports;
    std::shared_ptr<CardDeckModel> preferredDeckModel;

private:
    Json m_reply; // for the plain values
};

}
