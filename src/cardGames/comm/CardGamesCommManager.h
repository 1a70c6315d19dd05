#pragma once

#include "common/comm/CommManager.h"

namespace cardGames::comm {

// The main backend, as card games use it.
class CardGamesCommManager : public common::comm::CommManager {
    COMPONENT(CardGamesCommManager)

protected:
    void OnCreated() override;

private:
    void SendLoggingData(const std::string& logType, const std::string& log);
};

}
