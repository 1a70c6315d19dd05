#include "server/World.h"

#include "engine/core/Error.h"
#include "server/services/Service.h"

#include <algorithm>
#include <set>

namespace server {

World::World(Clock clock, uint64_t seed, std::string accountsFile, std::string signingKey)
    : scheduler(clock),
      random(~seed),
      players(std::move(accountsFile)),
      wallet(scheduler,
             [this](Player& player, const Json& entry, Json& granted) {
                 return std::ranges::any_of(services, [&](const auto& service) {
                     return service->TakeGoods(player, entry, granted);
                 });
             }),
      api(*this, std::move(signingKey))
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

void World::RunFeatures(const std::vector<std::string>& names)
{
    std::set<std::string> running;
    for (const std::string& wanted : names) {
        std::string known = "all, none";
        for (const auto& [name, create] : Service::Features()) {
            known += ", " + name;
            if (wanted == name || wanted == "all")
                running.insert(name);
        }
        if (!Service::Features().contains(wanted) && wanted != "all" && wanted != "none")
            throw engine::Error("There is no feature \"" + wanted + "\". Choose from: " + known);
    }

    for (const auto& [name, feature] : m_features)
        std::erase_if(services, [&](const auto& service) { return service.get() == feature; });
    m_features.clear();
    for (const std::string& name : running) {
        services.push_back(Service::Features().at(name)(*this));
        m_features[name] = services.back().get();
    }
    campaigns.RunThoseOf(std::move(running));
}

Service* World::Feature(const std::string& name) const
{
    const auto found = m_features.find(name);
    return found == m_features.end() ? nullptr : found->second;
}

}
