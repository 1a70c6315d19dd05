#pragma once

#include "common/comm/CommManager.h"
#include "foundation/Callback.h"

namespace foundation {
template <class Result>
struct Outcome;
}

namespace cardGames {

// The main backend with account deletion and log uploads.
class CardGamesCommManager : public CommManager {
    COMPONENT(CardGamesCommManager)

public:
    // Deletes the account on the server, then clears the stored preferences and quits. Ask the player first.
    void DeleteUserAccount();

protected:
    void OnCreated() override;

private:
    void OnDeletionAnswered(const Response& deletion);
    void SendLoggingData(const std::string& logType, const std::string& log, const Callback<bool>& uploaded);
};

}
