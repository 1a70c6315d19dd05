#pragma once

#include "engine/data/Json.h"
#include "foundation/Query.h"

#include <functional>
#include <string>

namespace cardGames {

// The backend service that stores a player's values, as ServerPlayerStateController uses it.
class ClientCache {
public:
    using Answer = std::function<void(const Outcome<Json>& reply)>;

    virtual ~ClientCache() = default;
    // After a failure the request is repeated until the next login, and the answer comes again.
    virtual void SendCacheRequest(const std::string& command, const Json& parameters, const Owner* owner,
                                  Answer answer) = 0;
};

}
