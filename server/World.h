#pragma once

#include "engine/data/Random.h"
#include "server/Addition.h"
#include "server/accounts/Players.h"
#include "server/accounts/Wallet.h"
#include "server/features/FeatureData.h"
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
    FeatureData featureData;
    Rooms rooms;
    Campaigns campaigns;
    RestApi api;
    std::vector<std::unique_ptr<Service>> services; // those of the running features included

    // Replaces the running features; none runs at first. One that is off has no service, so its commands are
    // unknown. Those that a feature needs run with it. "all" and "none" stand for what they say. An unknown
    // name throws an Error that lists the known ones.
    void RunFeatures(const std::vector<std::string>& names);
    Service* Feature(const std::string& name) const; // or null if it is off
    // Runs a feature as long as this exists, if it is off, to settle what its players have won or bought. It
    // is offered to nobody meanwhile. There is only one at a time.
    class Reopened {
    public:
        Reopened(World& world, std::string name);
        ~Reopened();
        Reopened(const Reopened&) = delete;

    private:
        World& m_world;
        std::string m_name; // or empty, if the feature runs by itself
    };
    bool IsReopened(const Service* service) const { return service == m_reopened; }
    bool IsOffered(const std::string& feature) const;

    // Goods of a feature that is off, or that the server lacks, are of no use, and neither are vouchers that
    // no table takes. They are neither shown nor paid, but coins in their place (Wallet::Usable).
    bool IsOfUse(const Json& good) const;
    bool TakesGems() const; // A running feature or campaign does.

    // Brings the player's records to the present season. What ended ones owe waits among the Leftovers, also
    // that of features which are off.
    void EnterSeasons(Player& player);

    std::map<std::string, int> experiments; // the group of all players in each
    bool isMaintained = false;
    bool makesTesters = false; // everybody may use the admin commands and the cheats
    bool isPlain = false;      // speaks only the protocol that all servers of the game speak

    // Returns the message as clients get it.
    Json Outgoing(const Json& message) const;

    bool IsTester(const Player& player) const { return makesTesters || player.isTester; }
    // Returns false if that is not possible now. It is tried again later then.
    bool SaveAccounts();

private:
    enum class Opening { Offered, Reopened };
    void Open(const std::string& feature, Opening opening = Opening::Offered);
    void Create(const std::string& feature, Opening opening);
    void Close(const std::string& feature);
    void CheckNewData(const std::string& feature, const Json& data);
    int64_t StartOfFirstMatch(); // of those that still go on, or else the present time
    // The data of running features change when their last season by the earlier ones is over.
    void AwaitNewData();
    void TakeNewData();

    std::map<std::string, Service*> m_features; // the running ones
    const Service* m_reopened = nullptr;
    Timer m_nextSave{scheduler};
    Timer m_nextData{scheduler};
};

}
