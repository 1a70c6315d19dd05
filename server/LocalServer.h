#pragma once

#include "engine/data/Json.h"
#include "server/Players.h"
#include "server/Troubles.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace server {

// The other side of the wire: both REST backends, the game socket and the content files, on free loopback
// ports. It runs on threads of its own from its making to its end, and every operation may be called at any
// time.
//
//     LocalServer server;
//     server.Cause({.where = "/api/login", .status = 503});
//     server.Change(1001, [](Player& player) { player.coins = 0; });
class LocalServer {
public:
    struct Options {
        std::string accounts{}; // the file that keeps them; without one they end with the server
        bool testers = false;   // everybody may use the test panels
    };

    LocalServer() : LocalServer(Options()) {}
    explicit LocalServer(const Options& options);
    ~LocalServer();

    // What the client's deployment file says: docs/server.md.
    const Json& Deployment() const;

    // Trouble, for tests.
    void Cause(Trouble trouble);
    void Calm();
    void SetMaintenance(bool isMaintained);
    void EndSessions();
    void DropLines();                       // at the game socket
    void SayToAll(const std::string& text); // at the game socket: "E7"

    struct Received {
        std::string path;  // "/api/login"
        std::string query; // "?retry=1", or empty
        Json body;
        bool isRetry;
    };
    std::vector<Received> TakeReceived(); // requests since the last call, also those that met trouble

    // False if there is no such player.
    bool Change(int player, const std::function<void(Player&)>& change);

private:
    struct Parts;

    std::unique_ptr<Parts> m_parts;
};

}
