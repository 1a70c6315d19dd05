#pragma once

#include "dormant/cardGames/profile/UserStatsController.h"

namespace rummy {

// Makes rummy's statistics from the server's profile reply. The server counts and keeps them, so the
// operations that would do so on the device throw an Error.
class RummyUserStatsController final : public UserStatsController {
    COMPONENT(RummyUserStatsController)

public:
    Stats ParseUserStats(const Json& statsJson) const override;
    Stats CreateUserStats() const override;
    void UpdateEndMatch(bool win, int64_t coinsWon) override;

private:
    void HandleSaveUserStatsJson(const std::string& text) override;
    std::string LoadUserStatsJson() const override;
};

}
