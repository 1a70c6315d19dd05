#pragma once

#include "common/comm/Codec.h"

#include <optional>
#include <string>
#include <vector>

namespace common {

// The messages that the client sends to the game server. Each game adds its own.
class CommandsBuilder {
public:
    // The appearance of a bot opponent.
    struct Bot {
        std::string position;
        std::string avatarModel;
        int level = 0;
    };

    static MMessage BuildEchoCommand(const std::string& data) { return MMessage("XX", {data}); }
    static MMessage BuildConnectTableCommand(int userId, const std::optional<std::string>& loginToken,
                                             int tableId, bool useVoucher, CompositeParam bots);
    static CompositeParam GenerateStoreBotsParam(const std::vector<Bot>& bots);
    static MMessage BuildGetOppoStats(const std::string& gameId, int userId);
    static MMessage BuildRematchCommand(const std::string& gameId, bool rematch, bool useVoucher);
    static MMessage BuildQuitCommand(const std::string& gameId) { return MMessage("C7", {gameId}); }
};

}
