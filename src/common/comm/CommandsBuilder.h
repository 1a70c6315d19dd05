#pragma once

#include "common/comm/Codec.h"
#include "engine/scene/PerRun.h"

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
    static MMessage BuildStoreAvatarBotsCommand(const std::vector<Bot>& bots, int rematch);
    static MMessage BuildStartArenaMatch(int userId, const std::optional<std::string>& loginToken,
                                         int tableId);
    static MMessage BuildSendDataCommand(const std::string& data, const std::string& gameId,
                                         const std::string& code);
    static MMessage BuildQuitDataCommand(const std::string& gameId) { return MMessage("CN", {gameId}); }
    static MMessage BuildQuitCommand(const std::string& gameId) { return MMessage("C7", {gameId}); }
    // Each call creates a new tag, which the answer repeats.
    static MMessage BuildReconnectCommand(const std::string& gameId, const std::string& userId);
    static const std::string& LatestReconnectGuid() { return *s_latestReconnectGuid; }

private:
    static engine::PerRun<std::string> s_latestReconnectGuid;
};

}
