#pragma once

#include <functional>
#include <string>

namespace common {

// Numbers that the server keeps for the player, so that they follow to another device. Whoever talks
// to the server puts itself here; until then they last as long as the program runs.
struct ServerPlayerState {
    std::function<int(const std::string& key, int otherwise)> GetInt;
    std::function<void(const std::string& key, int value)> Set;
};

extern ServerPlayerState PlayerStateOnServer;

}
