#pragma once

#include "common/comm/Command.h"
#include "engine/scene/Instance.h"

#include <cstdint>
#include <functional>
#include <string>

namespace common {

// Tells the player that a server can't be reached or refuses to go on. The game implements it with popups.
class ServerNotices : public engine::SingleInstance<ServerNotices> {
public:
    // Returns the game's implementation, or one that only writes warnings to the log.
    static ServerNotices& Current();

    virtual void ShowDisconnected(Command::Reason reason) = 0;
    virtual void ShowBanned() = 0;
    virtual void ShowGameServerError(const std::string& code) = 0;
    virtual void ShowInsufficientFunds(int64_t missingCoins) = 0;
    // While one network error is shown, its button also runs the actions of further ones.
    virtual void ShowNetworkError(std::function<void()> buttonAction, const std::string& text,
                                  const std::string& button) = 0;
};

}
