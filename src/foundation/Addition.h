#pragma once

#include <string>
#include <vector>

namespace foundation {

// Something that a server can add to the protocol that all servers of the game speak. A server announces its
// additions when the player signs in, and the client uses no others. Without one the player lacks an extra,
// and nothing else. docs/servers.md lists them all.
//
//     const Addition lastBonus("lastBonus", {"lOd"}, "A bonus that was the last one of its type today.");
//
// The client sends a command of an addition only to a server that has announced it. Otherwise the request
// ends as if the server had nothing for the player, so callers need no question of their own.
class Addition {
public:
    // The parts are the commands, and the members of messages, that belong to the addition.
    Addition(std::string name, std::vector<std::string> parts, std::string purpose);
    Addition(const Addition&) = delete;

    const std::string name;
    const std::vector<std::string> parts;
    const std::string purpose;

    bool IsAnnounced() const;
    // Returns the message, from which the addition's members are then read, or a missing value if the server
    // has not announced it.
    const Json& In(const Json& message) const;

    // Takes the names that a login's reply lists. They hold until the next one.
    static void Announce(const Json& names);
    // Whether the server knows the command. Only additions are ever unknown.
    static bool Allows(const std::string& command);
    static const std::vector<const Addition*>& All();
};

}
