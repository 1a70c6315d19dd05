#pragma once

#include <functional>
#include <string>

namespace cardGames {

// The backend service that stores a player's values, as ServerPlayerStateController uses it.
class ClientCache {
public:
    using Answer = std::function<void(bool success, const Json& reply)>;

    virtual ~ClientCache() = default;
    // The answer comes exactly once, unless the owner is gone by then.
    virtual void SendCacheRequest(const std::string& command, const Json& parameters, const Owner* owner,
                                  Answer answer) = 0;
};

}
