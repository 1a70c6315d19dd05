#pragma once

#include "engine/data/Random.h"
#include "server/accounts/Players.h"
#include "server/accounts/Wallet.h"
#include "server/marketing/Campaigns.h"
#include "server/match/Rooms.h"
#include "server/net/RestApi.h"
#include "server/net/Scheduler.h"

#include <memory>

namespace server {

using engine::data::Random;
class Service;

// Everything that services and matches share. Only one thread uses it at a time.
struct World {
    World(Clock clock, uint64_t seed, std::string accountsFile, std::string signingKey);
    ~World();

    Scheduler scheduler;
    Random random; // for services; matches have their own source, so that requests do not change the deals
    Players players;
    const Wallet wallet{scheduler};
    Rooms rooms;
    Campaigns campaigns;
    RestApi api;
    std::vector<std::unique_ptr<Service>> services;

    std::map<std::string, int> experiments; // the group of all players in each
    bool isMaintained = false;
    bool makesTesters = false; // everybody may use the admin commands and the cheats

    bool IsTester(const Player& player) const { return makesTesters || player.isTester; }
    void SaveAccounts(); // and tries again later if that is not possible now

private:
    Timer m_nextSave{scheduler};
};

}
