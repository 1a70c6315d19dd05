#pragma once

#include "common/comm/CommandsBuilder.h"
#include "engine/scene/PerRun.h"

namespace common {

// Messages for the game server that this game never sends.
class OtherMessages {
public:
    static MMessage BuildStoreAvatarBotsCommand(const std::vector<CommandsBuilder::Bot>& bots, int rematch);
    static MMessage BuildStartArenaMatch(int userId, const std::optional<std::string>& loginToken,
                                         int tableId);
    static MMessage BuildSendDataCommand(const std::string& data, const std::string& gameId,
                                         const std::string& code);
    static MMessage BuildQuitDataCommand(const std::string& gameId) { return MMessage("CN", {gameId}); }
    // Each call creates a new tag, which the answer repeats.
    static MMessage BuildReconnectCommand(const std::string& gameId, const std::string& userId);
    static const std::string& LatestReconnectGuid() { return *s_latestReconnectGuid; }

private:
    static engine::PerRun<std::string> s_latestReconnectGuid;
};

}
