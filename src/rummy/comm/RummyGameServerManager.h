#pragma once

#include "common/comm/GameServerManager.h"

namespace rummy {

// The game server, as rummy uses it. The handlers of its messages are registered here; when it ends the
// session, the player hears of it in the lobby.
class RummyGameServerManager final : public GameServerManager {
    COMPONENT(RummyGameServerManager)

public:
    static Ref<RummyGameServerManager> Instance()
    {
        return GameServerManager::Instance().As<RummyGameServerManager>();
    }

    // An opponent's record, for who asked for it.
    struct OpponentStats {
        std::int32_t status = 0; // 0, or there is nothing else
        std::int32_t level = 0;
        std::int64_t xp = 0;
        std::int64_t xpt = 0;
        std::int64_t balance = 0;
        std::string stats{};
    };
    Event<const OpponentStats&> OnStatsDataArrived;

    // Whether the player at that seat, as we count them, wants another match.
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
