/*
 * Lets clients and a server take turns on one thread: each registered channel settles its own
 * traffic with the server and leaves the list once it returns false. ServeUntil is the loop in
 * which a channel waits for the server.
 */
#include "engine/net/Lockstep.h"

#include <chrono>
#include <stdexcept>
#include <thread>

namespace engine::net {

namespace {

Lockstep* current = nullptr;

}

Lockstep::Lockstep(Server& server) : m_server(server)
{
    current = this;
}

Lockstep::~Lockstep()
{
    current = nullptr;
}

Lockstep* Lockstep::Current()
{
    return current;
}

void Lockstep::Run(Traffic traffic)
{
    for (auto channel = m_channels.begin(); channel != m_channels.end();)
        channel = (*channel)(m_server, traffic) ? channel + 1 : m_channels.erase(channel);
}

void Lockstep::Server::ServeUntil(const std::function<bool()>& condition)
{
    using namespace std::chrono;
    constexpr int roundsBeforeSleep = 4;
    const auto limit = steady_clock::now() + 60s;
    // The condition is tested before each round, so nothing is served if it already holds. The
    // fifth idle round in a row is the first to sleep.
    for (int idleRounds = 0; !condition();) {
        idleRounds = Serve() ? 0 : idleRounds + 1;
        if (idleRounds > roundsBeforeSleep)
            std::this_thread::sleep_for(200us); // the kernel has not delivered the bytes yet
        if (steady_clock::now() > limit)
            throw std::runtime_error("The client and the server have waited for each other for a minute");
    }
}

}
