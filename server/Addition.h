#pragma once

#include "engine/data/Json.h"

#include <string>
#include <vector>

namespace server {

using engine::data::Json;

// Something that this server adds to the protocol that all servers of the game speak: commands, and members
// of its messages. Each stands beside the service that has it, and clients learn the names when they sign in.
// A plain server (World::isPlain) has none of them: the commands are unknown, and the messages leave without
// the members, so no service needs a question of its own.
class Addition {
public:
    Addition(std::string name, std::vector<std::string> parts);
    Addition(const Addition&) = delete;

    static Json Names();
    static bool Includes(const std::string& part);
    static Json RemovedFrom(const Json& message);

private:
    static std::vector<const Addition*>& All();

    std::string m_name;
    std::vector<std::string> m_parts;
};

}
