#pragma once

#include "server/Files.h"
#include "server/World.h"

namespace server {

// One subject of the REST backends: its commands, its saved record and its part of the login reply. A service
// is one file, and no list names it:
//
//     class Piggy : public Service {
//     public:
//         explicit Piggy(World& world) : Service(world, "piggy")
//         {
//             Add("/services/piggy/break", Needs::Signature, &Piggy::Break);
//         }
//         void AddToLogin(Player& player, Json& reply) override { reply.Set("piggy", Record(player)); }
//
//     private:
//         Json Break(Player& player, const Json& body);
//     };
//     const Registered<Piggy> registered;
class Service {
public:
    using Needs = RestApi::Needs;
    using Factory = std::unique_ptr<Service> (*)(World&);

    virtual ~Service() = default;

    virtual void ReadLogin(Player&, const Json& /*request*/) {} // is called before AddToLogin
    // The reply already holds the player ("plr") and the defaults of data/login.json.
    virtual void AddToLogin(Player&, Json& /*reply*/) {}
    // The data goes to the player with the first deal of a match.
    virtual void AddToMatchStart(Player&, Json& /*data*/) {}
    // Is called after the match was settled and before the data is sent to the player.
    virtual void AddToMatchEnd(Player&, const TableOffer&, bool /*hasWon*/, Json& /*data*/) {}
    // Sets "id", "back" and "inventory" of the deck that the opponent is shown.
    virtual void DescribeDeck(Player&, Json& /*deck*/) {}
    virtual void OnDeviceChanged(Player&) {}
    // Copies what must outlive a deleted account into the empty one that replaces it.
    virtual void KeepAfterDeletion(Player& /*deleted*/, Player& /*empty*/) {}
    // Is called once for each bonus that `claimBonus` has paid.
    virtual void OnBonusClaimed(Player&, const Json& /*request*/, Json& /*reply*/) {}
    // Lists what this service sells for money, so that the store can credit it.
    struct Package {
        std::string id;
        std::string product; // the store product id
        Json goods;
    };
    virtual void AddPackages(const Player&, std::vector<Package>&) const {}
    // Is called once for each purchase, of any service's package, after its goods were granted.
    virtual void OnPurchased(Player&, const Package&, Json& /*reply*/) {}

    static std::vector<Factory>& Factories();

protected:
    Service(World& world, std::string name) : world(world), m_name(std::move(name)) {}

    // What this service keeps for the player. It starts as a missing value and is saved with the account.
    Json& Record(Player& player) const { return player.records[m_name]; }
    int64_t Now() const { return world.scheduler.Seconds(); } // since 1970

    void Add(const std::string& path, Needs needs, RestApi::Command command)
    {
        world.api.Add(path, needs, std::move(command));
    }
    template <class Derived>
    void Add(const std::string& path, Needs needs, Json (Derived::*command)(Player&, const Json&))
    {
        Add(path, needs, std::bind_front(command, static_cast<Derived*>(this)));
    }

    World& world;

private:
    std::string m_name;
};

// Makes every server create a T.
template <class T>
struct Registered {
    Registered()
    {
        Service::Factories().push_back(
            [](World& world) -> std::unique_ptr<Service> { return std::make_unique<T>(world); });
    }
};

}
