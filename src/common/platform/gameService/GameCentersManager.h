#pragma once

#include "foundation/Callback.h"

#include <string>

namespace common {

// Signs the player in to the platform's game service.
class GameCentersManager final
    : public Component,
      public SingleInstance<GameCentersManager, engine::InstancePolicy::FirstStays> {
    COMPONENT(GameCentersManager)

public:
    static constexpr double loginTimeout = 60;

    Task<> Login(Callback<bool> loginDone);
    void Logout();
    bool IsLoggedIn() const;
    std::string UserName() const;
};

}
