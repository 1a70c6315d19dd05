#pragma once

#include "common/comm/CommManager.h"
#include "engine/core/Event.h"

namespace cardGames {

struct MissionEndGameExtraData;

// The main backend, as card games use it.
class CardGamesCommManager : public CommManager {
    COMPONENT(CardGamesCommManager)

public:
    static Event<const MissionEndGameExtraData&> OnMissionUpdatedFromPurchase;

    // The player has been asked. Once it is done, this device forgets everything and the game ends.
    void DeleteUserAccount();

protected:
    void OnCreated() override;

private:
    void OnDeleteUserResponse(bool success);
    void SendLoggingData(const std::string& logType, const std::string& log);
};

}
