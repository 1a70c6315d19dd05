#pragma once

#include "common/comm/Command.h"

#include <cstdint>
#include <functional>
#include <string>

namespace common {

// What the player is told when a server can't be reached or won't go on. Whoever has the popups puts itself
// here; until then the log tells.
struct ServerNotices {
    std::function<void(Command::Reason reason)> ShowDisconnected;
    std::function<void()> ShowBanned;
    std::function<void(const std::string& code)> ShowGameServerError;
    std::function<void(int64_t missing)> ShowInsufficientFunds; // coins, for a table
    // While it is open another one is dropped, with its action.
    std::function<void(std::function<void()> buttonAction, const std::string& text,
                       const std::string& button)>
        ShowNetworkError;
};

extern ServerNotices Notices;

}
