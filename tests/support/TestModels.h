#pragma once

#include "cardGames/models/ModelManager.h"

// The smallest possible game: a player, and a model hub that holds one.
namespace testModels {

class Player final : public cardGames::User {
public:
    explicit Player(int id = 0) { userId = id; }
    bool IsNeverPlayedInThisApp() const override { return false; }
    bool IsNeverPlayedInAnyApp() const override { return false; }
};

class Models final : public cardGames::ModelManager {
    COMPONENT(Models)

public:
    void SetUser(std::shared_ptr<cardGames::User> user) override { this->user = std::move(user); }
    std::shared_ptr<cardGames::Match> GetSingleMatch(const std::string&) const override { return nullptr; }
};

}
