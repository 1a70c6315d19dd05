#pragma once

#include "server/Players.h"

#include <mutex>
#include <string>

namespace server {

// What the server knows. Requests come on many threads: whoever reads or changes it holds the mutex.
struct World {
    World(Players accounts, Json commonOffers) : players(std::move(accounts)), offers(std::move(commonOffers))
    {
    }

    std::mutex mutex;
    Players players;
    const Json offers; // rooms, store and the like, as the login hands them to everybody
    bool isMaintained = false;
    bool makesTesters = false; // whoever signs in may use the test panels

    // A table of the lobby, or a missing value.
    const Json& FindTable(int id) const;
};

}
