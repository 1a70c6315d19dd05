#pragma once

#include "server/Files.h"
#include "server/World.h"
#include "server/features/Seasons.h"
#include "server/match/SeatedPlayer.h"

namespace server {

// One subject of the server: its commands, its saved record, and its part in logins, matches and purchases. A
// service is one file, and no list names it:
//
//     class Raffle : public Service {
//     public:
//         explicit Raffle(World& world) : Service(world, "raffle")
//         {
//             Add("/services/raffle/draw", Needs::Signature, &Raffle::Draw);
//         }
//         void AddToLogin(Player& player, Json& reply) override { reply.Set("raffle", Record(player)); }
//
//     private:
//         Json Draw(Player& player, const Json& body);
//     };
//     const Registered<Raffle> registeredRaffle; // or, if it can be switched off:
//     const RegisteredFeature<Raffle> registeredRaffle("raffle");
class Service {
public:
    using Needs = RestApi::Needs;
    using Factory = std::unique_ptr<Service> (*)(World&);

    virtual ~Service();

    const std::string& Name() const { return m_name; }

    // Throws an Error if the service's data contradict themselves or other data. It is called when the server
    // or the feature starts.
    virtual void CheckData() const {}
    // Brings the player's record to the present season (EnterSeason). It is called at each sign-in.
    virtual void EnterSeasons(Player&) {}
    virtual void ReadLogin(Player&, const Json& /*request*/) {} // is called after that, and before AddToLogin
    // The reply already holds the player ("plr") and the defaults of data/login.json.
    virtual void AddToLogin(Player&, Json& /*reply*/) {}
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
        std::string product; // the store product id, or "" for an exchange, which is paid with gems
        Json goods;
        Json price{}; // the goods that an exchange charges
    };
    virtual void AddPackages(const Player&, std::vector<Package>&) const {}
    // Is called once for each purchase and exchange, of any service's package, after its goods were granted.
    virtual void OnPurchased(Player&, const Package&, Json& /*reply*/) {}
    // Adds to the answer of a purchase, after that. It is called again if the client repeats the purchase
    // because it has lost the answer.
    virtual void AddToPurchase(Player&, const Package&, Json& /*reply*/) {}
    // Adapts a zone of the feature's own campaigns to the player: what it shows, costs or does, in the form
    // of the campaign's file. A missing value withholds it. Purchases are credited by the file alone.
    virtual Json AdaptZone(Player&, const std::string& /*id*/, const Json& zone) { return zone; }
    // Is called once for each claim, exchange or purchase from a zone of the feature's campaigns, after its
    // goods were granted. The offers that go with the reply are adapted afterwards.
    virtual void OnZoneUsed(Player&, const std::string& /*id*/, size_t /*index*/) {}
    // Returns when the season starts that runs for the player, or else the next one, in seconds since 1970.
    // 0 stands for none.
    virtual int64_t NextSeason(Player&) { return 0; }
    // Adds to the marketing data ("ims") that goes with logins, matches and purchases.
    virtual void AddToOffers(Player&, Json& /*offers*/) {}
    // Adds the store's page to the answer when the client asks for it.
    virtual void AddStorePage(Player&, Json& /*reply*/) {}

    // Is called for each granted entry except coins and gems. A service takes over its own kinds of goods: it
    // adds them to its record, or keeps packs with ids of their own (Wallet::Keep). It then adds to `granted`
    // what the client is told, and returns true.
    virtual bool TakeGoods(Player&, const Json& /*entry*/, Json& /*granted*/) { return false; }

    // The course of a match, for each of its players who is no bot. What a service sends reaches the client
    // in the order of these calls, and before the message that ends the round or the match. A match counts
    // for the season in which it began: during all of these calls, EnterSeason returns that one.

    // The data goes to the player with the first deal, and again after each reconnect.
    virtual void AddToMatchStart(const SeatedPlayer&, Json& /*data*/) {}
    // Brings that data up to date before a reconnect repeats it.
    virtual void RenewMatchStart(const SeatedPlayer&, Json& /*data*/) {}
    // At the start of a match and after a reconnect, the client asks once for the data of the quests
    // ("qSGRe") and of the albums ("cSGRe").
    virtual void AddToMatchFeatures(Player&, Json& /*features*/) {}
    // The client has just been sent the whole table: by a deal, or after a reconnect.
    virtual void OnTableShown(const SeatedPlayer&) {}
    // The match shows the state after the move, which either seat has made.
    virtual void OnMove(const SeatedPlayer&, Seat /*mover*/, const Move&) {}
    // The round has a result, and the scores include it. The match may be over. A forfeit has no such round.
    virtual void OnRoundScored(const SeatedPlayer&) {}
    // The data goes to the player at the end of each round, and after each reconnect.
    virtual void AddToRoundData(const SeatedPlayer&, Json& /*data*/) {}
    // Both players have been paid. Progress is booked here, so that commands which the client sends after the
    // match only have to read it. A service adds to the data only what it grants, because the opponent's
    // progress and that of other services may still have to follow. The data's balance ("cBe") is the one
    // before this call.
    virtual void OnMatchEnded(const SeatedPlayer&, bool /*isForfeit*/, Json& /*data*/) {}
    // Adds to the data that goes to the player, after all services have booked the match for both seats.
    virtual void AddToMatchEnd(const SeatedPlayer&, Json& /*data*/) {}

    // The service's commands refuse players below this level. Features open at the "level" of their data.
    void OpenAt(int level) { m_level = level; }
    int Level() const { return m_level; }
    bool IsOpenTo(const Player& player) const { return player.level >= m_level; }

    static std::vector<Factory>& Factories();
    // What a feature tells of itself when it registers.
    struct Registration {
        std::vector<std::string> goods{}; // the kinds that only this feature knows
        std::vector<std::string> needs{}; // the features without which nobody can play it; they run with it
        bool spendsGems = false;
        Factory create = nullptr;
    };
    static std::map<std::string, Registration>& Features();

protected:
    // The name is that of the service's record. Saved accounts hold it and clients know it, so it stays the
    // same when the feature gets another name.
    Service(World& world, std::string name) : m_world(world), m_name(std::move(name)) {}

    // What this service keeps for the player. It starts as a missing value and is saved with the account.
    Json& Record(Player& player) const { return player.records[m_name]; }
    int64_t Now() const { return m_world.scheduler.Seconds(); } // since 1970

    // Returns the same season as Seasons::At, after making the record one of that season. A service calls
    // this before every use of the record, so each season is settled once, however late. What the player has
    // won in it and not collected is owed from then on (Wallet::Owe). For a player at a table, the season in
    // which the match began goes on until the match is over.
    Season EnterSeason(Player& player, Json& record, const Seasons& seasons,
                       const Seasons::Rules& rules) const;
    // What would begin or end during a player's match waits until that is over. This returns the moment, or a
    // later one while it waits. EnterSeason does so with its season; it is for what has other ends.
    int64_t AfterMatch(const Player& player, int64_t moment) const;
    // Grants goods for a match, and adds them to what its end tells the player (OnMatchEnded).
    void GrantForMatch(Player& player, const Json& goods, Json& data) const;
    // Returns the seconds until a saved moment, or 0 after it. A moment that lies further ahead than
    // `longest` was saved while the machine's date was wrong, and has passed too.
    int64_t SecondsUntil(const Json& moment, int64_t longest) const;
    // Returns the index of the last entry whose "fromLevel" the player has reached. The first one needs none.
    static size_t IndexFor(const Player& player, const Json& entries);

    void Add(const std::string& path, Needs needs, const RestApi::Command& command)
    {
        AddAtEveryLevel(path, needs, [this, command](Player& player, const Json& body) {
            return IsOpenTo(player) ? command(player, body) : Refusal(Refused::NoPlan);
        });
    }
    template <class Derived>
    void Add(const std::string& path, Needs needs, Json (Derived::*command)(Player&, const Json&))
    {
        Add(path, needs, std::bind_front(command, static_cast<Derived*>(this)));
    }
    // For a command that has an answer for players below the feature's level.
    void AddAtEveryLevel(const std::string& path, Needs needs, RestApi::Command command)
    {
        m_world.api.Add(path, needs, std::move(command));
        m_paths.push_back(path);
    }
    template <class Derived>
    void AddAtEveryLevel(const std::string& path, Needs needs, Json (Derived::*command)(Player&, const Json&))
    {
        AddAtEveryLevel(path, needs, std::bind_front(command, static_cast<Derived*>(this)));
    }

    World& m_world;

private:
    std::string m_name;
    int m_level = 0;
    std::vector<std::string> m_paths;
};

template <class T>
std::unique_ptr<Service> Create(World& world)
{
    return std::make_unique<T>(world);
}

// Makes every server create a T.
template <class T>
struct Registered {
    Registered() { Service::Factories().push_back(Create<T>); }
};

// Makes a server create a T while it runs the feature (World::RunFeatures).
template <class T>
struct RegisteredFeature {
    explicit RegisteredFeature(const std::string& name, Service::Registration registration = {})
    {
        registration.create = Create<T>;
        Service::Features()[name] = std::move(registration);
    }
};

}
