#pragma once

#include "engine/data/Random.h"
#include "server/accounts/Players.h"
#include "server/accounts/Wallet.h"
#include "server/marketing/Campaigns.h"
#include "server/match/Rooms.h"
#include "server/net/RestApi.h"
#include "server/net/Scheduler.h"

#include <map>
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
    const Wallet wallet;
    Rooms rooms;
    Campaigns campaigns;
    RestApi api;
    std::vector<std::unique_ptr<Service>> services; // those of the running features included

    // Replaces the running features; none runs at first. One that is off has no service, so its commands are
    // unknown. Those that a feature needs run with it. "all" and "none" stand for what they say. An unknown
    // name throws an Error that lists the known ones.
    void RunFeatures(const std::vector<std::string>& names);
    Service* Feature(const std::string& name) const; // or null if it is off
    bool TakesGems() const;                          // A running feature or campaign does.

    std::map<std::string, int> experiments; // the group of all players in each
    bool isMaintained = false;
    bool makesTesters = false; // everybody may use the admin commands and the cheats

    bool IsTester(const Player& player) const { return makesTesters || player.isTester; }
    // Returns false if that is not possible now. It is tried again later then.
    bool SaveAccounts();

private:
    std::map<std::string, Service*> m_features; // the running ones
    Timer m_nextSave{scheduler};
};

}
