#include "server/World.h"

#include "server/services/Service.h"

namespace server {

World::World(Clock clock, uint64_t seed, std::string accountsFile, std::string signingKey)
    : scheduler(clock), random(~seed), players(std::move(accountsFile)), api(*this, std::move(signingKey))
{
    for (const Service::Factory create : Service::Factories())
        services.push_back(create(*this));
}

World::~World() = default;

void World::SaveAccounts()
{
    if (players.Save())
        m_nextSave.Stop();
    else
        m_nextSave.Start(std::chrono::seconds(10), [this] { SaveAccounts(); });
}

}
