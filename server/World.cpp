#include "server/World.h"

#include "engine/core/Error.h"
#include "server/services/Service.h"

#include <algorithm>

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

    std::erase_if(services, [this](const auto& service) { return m_features.contains(service.get()); });
    m_features.clear();
    for (const std::string& name : running) {
        services.push_back(Service::Features().at(name)(*this));
        m_features.insert(services.back().get());
    }
    campaigns.RunThoseOf(std::move(running));
}

}
