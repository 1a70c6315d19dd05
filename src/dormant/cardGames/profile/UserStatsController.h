#pragma once

#include "cardGames/models/UserStats.h"
#include "engine/data/Json.h"
#include "engine/scene/Instance.h"

namespace cardGames {

// Writes the player's statistics as JSON and reads them back. Each game supplies its own record, and the
// place where the text is kept.
class UserStatsController : public Component,
                            public SingleInstance<UserStatsController, engine::InstancePolicy::FirstStays> {
public:
    using Stats = std::shared_ptr<UserStats>;

    static Stats GetUserStats(); // null while the player has none

    virtual Json SerializeUserStats(const UserStats& stats) const;
    virtual Stats ParseUserStats(const Json& statsJson) const;
    virtual Stats CreateUserStats() const = 0;
    virtual void UpdateEndMatch(bool win, int64_t coinsWon) = 0;

    void SaveUserStatsLocally(UserStats& stats); // It also stamps the record with the time.
    Stats LoadUserStatsLocally() const;          // null if nothing is saved
    void UpdateStartArena();

protected:
    virtual void HandleSaveUserStatsJson(const std::string& text) = 0;
    virtual std::string LoadUserStatsJson() const = 0;
};

}
