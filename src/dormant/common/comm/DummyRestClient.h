#pragma once

#include "foundation/RequestSignature.h"

namespace common {

// Stands in for the REST client where there is no network. It answers the login with a fixed player, inside
// the call, and leaves every other command unanswered.
class DummyRestClient {
public:
    explicit DummyRestClient(Json worldsData) : m_worldsData(std::move(worldsData)) {}

    // Throws an Error for the command "default".
    void SendRequest(const std::string& command, const ResponseDelegate& respDelegate) const;

private:
    Json m_worldsData; // the rooms of the lobby
};

}
