#pragma once

#include "server/accounts/Player.h"
#include "server/match/MatchState.h"
#include "server/net/Faults.h"
#include "server/net/GameSocket.h"

#include <functional>
#include <memory>

namespace server {

struct World;

// The other side of the wire: both REST backends, the game socket and the content files, on free loopback
// ports. Every operation may be called from any thread.
//
//     LocalServer server({.clock = Clock::Manual(), .seed = 7, .ownThread = false});
//     server.Prepare({.level = 5, .coins = 0});
//     server.Inject({.where = "/api/login", .status = 503});
//     server.Advance(3s);
class LocalServer {
public:
    struct Options {
        std::string accounts{}; // the file that keeps them; without one they end with the server
        bool testers = false;   // everybody may use the admin commands and the cheats
        std::vector<std::string> campaigns{}; // of marketing, by the names that Campaigns::Run takes
        std::vector<std::string> features{};  // by the names that World::RunFeatures takes
        std::optional<int> level{};           // of new accounts, in place of a new player's start
        Clock clock = Clock::Real();
        std::optional<uint64_t> seed{}; // of everything random except keys and tokens
        bool ownThread = true;          // without one, the server acts only inside Serve and Advance
        // The Deployment of a server that has ended. This one takes its addresses over, unless they are in
        // use, and its keys, so that open games find it.
        Json earlier{};
    };

    LocalServer() : LocalServer(Options()) {}
    explicit LocalServer(const Options& options);
    ~LocalServer();

    // The members of the client's configuration that name this server; see docs/server.md.
    const Json& Deployment() const;
    // The client's whole configuration: a shipped one, with this server in place of the one that it names.
    Json Configure(const Json& shipped) const;

    // Time and traffic

    // Handles and answers everything that has arrived. Returns whether anything happened.
    bool Serve();
    // Moves the clock forward, runs what becomes due in the order of its time, and serves.
    void Advance(Duration duration);
    Time Now() const;
    bool HasOwnThread() const;

    // Lets a caller tell what is still under way from what the server delays on purpose.
    struct TrafficReport {
        int heldRequests;                         // delayed or on their way, and their sender still waits
        std::vector<GameSocket::Traffic> sockets; // one for each open connection to the game socket
    };
    TrafficReport Traffic() const;

    struct Received {
        std::string path;  // "/api/login"
        std::string query; // "?retry=1", or empty
        Json body;
        bool isRetry;
    };
    // Returns the requests since the last call, including those that met a fault.
    std::vector<Received> TakeReceived();

    // Injected faults

    void Inject(Fault fault);
    void ClearFaults();
    void SetFaultPolicy(FaultPolicy policy); // is asked wherever no injected fault waits
    // Moves the server away and returns the former distances. What is under way already arrives as before,
    // and a connection of the game socket keeps the distance that it had at its first message.
    Distances SetDistances(const Distances& distances);
    void SetExperiment(const std::string& id, int group);
    void SetMaintenance(bool isMaintained);
    void EndSessions();
    void DropConnections();                  // of the game socket
    void SendToAll(const std::string& text); // at the game socket: "E7"

    // Accounts

    // The next account that a login creates gets this setup. Ids start at 1001.
    void Prepare(const AccountSetup& setup);
    // Creates an account that the device signs in to, and returns its id.
    int CreateAccount(const std::string& device, const AccountSetup& setup = {});
    // These throw if there is no such player.
    Player Account(int player) const;
    void Change(int player, const std::function<void(Player&)>& change);
    void Grant(int player, const Json& goods);

    // Matches

    // The next match that starts, a rematch too, gets this setup.
    void PrepareMatch(const MatchSetup& setup);
    // Returns the state of the player's newest match. It is kept for some minutes after the end.
    std::optional<MatchState> MatchOf(int player) const;
    // Returns whether a match is running, or has an end that one of its players has not seen.
    bool HasMatchToReturnTo() const;

    // Features and marketing

    // Replaces the running features. Players learn of it with their next login.
    void RunFeatures(const std::vector<std::string>& names);
    // Replaces the running campaigns. Players learn of it with their next login or match.
    void RunCampaigns(const std::vector<std::string>& names);
    void AddCampaign(const std::string& name, const Json& campaign); // and runs it

    // For everything else. Accounts are saved afterwards.
    void Access(const std::function<void(World&)>& action);

private:
    struct State;

    std::unique_ptr<State> m_state;
};

}
