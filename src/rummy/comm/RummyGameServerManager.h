#pragma once

#include "common/comm/GameServerManager.h"

namespace rummy {

// The game server connection for rummy. It registers the message handlers, and tells the player in the lobby
// when the server has ended the session.
class RummyGameServerManager final : public GameServerManager {
    COMPONENT(RummyGameServerManager)

public:
    static Ref<RummyGameServerManager> Instance()
    {
        return GameServerManager::Instance().As<RummyGameServerManager>();
    }

    // The answer to a request for an opponent's statistics.
    struct OpponentStats {
        std::int32_t status = 0; // the other fields are valid only if this is 0
        std::int32_t level = 0;
        std::int64_t xp = 0;
        std::int64_t xpt = 0;
        std::int64_t balance = 0;
        std::string stats{};
    };
    Event<const OpponentStats&> OnStatsDataArrived;

    // Raised with a local seat, and whether that player wants a rematch.
    Event<std::int32_t, bool> OnRematchAnswer;

protected:
    void RegisterCommands() override;
    void HandleLoggedOutOrConnectedFromAnotherDevice() override;
    void HandleLoggedOutOrConnectedFromS2SError() override;

private:
    void TakeOpponentStats(const MMessage& message);
    void TakeRematchAnswer(const MMessage& message);
};

}
