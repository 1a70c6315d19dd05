/*
 * Builds the world and decides which services run in it. The constructor creates the permanent
 * services, while RunFeatures swaps those that belong to features and brings in whatever these
 * need. The services list owns both kinds, and m_features only points into it by name, so the two
 * have to change together. The wallet offers goods to the same list, and SaveAccounts repeats
 * itself on a timer until the accounts are written.
 */
#include "server/World.h"

#include "engine/core/Error.h"
#include "server/Files.h"
#include "server/services/Service.h"

#include <algorithm>
#include <filesystem>
#include <iterator>
#include <set>
#include <utility>

namespace server {

namespace {

// Returns the "level" of the feature's data, or that of a feature which it needs, if that opens later.
// Without data of its own, a feature is open to everybody.
int LevelOf(const std::string& feature)
{
    int level = std::filesystem::exists(ServerFolder() + "/data/" + feature + ".json")
                    ? ReadData(feature + ".json")["level"].Int()
                    : 0;
    // With a level of 3 here and 5 in a needed feature the result is 5. The recursion ends only
    // because needs don't lead back to the feature itself.
    for (const std::string& needed : Service::Features().at(feature).needs)
        level = std::max(level, LevelOf(needed));
    return level;
}

}

World::World(Clock clock, uint64_t seed, std::string accountsFile, std::string signingKey)
    : scheduler(clock),
      random(~seed),
      players(accountsFile),
      wallet(scheduler,
             [this](Player& player, const Json& entry, Json& granted) {
                 // Stops at the first service that takes the entry, so no two take it. The list is
                 // read at each call, so features started later are asked too.
                 return std::ranges::any_of(services, [&](const auto& service) {
                     return service->TakeGoods(player, entry, granted);
                 });
             }),
      api(*this, std::move(signingKey))
{
    // All services are created before the first check, so a check can count on the others being
    // there.
    for (const Service::Factory create : Service::Factories())
        services.push_back(create(*this));
    for (const auto& service : services)
        service->CheckData();
}

World::~World() = default;

bool World::SaveAccounts()
{
    // A failure sets a timer for another try in ten seconds, which does the same again. A success
    // from any caller stops a waiting try.
    const bool isSaved = players.Save();
    if (isSaved)
        m_nextSave.Stop();
    else
        m_nextSave.Start(std::chrono::seconds(10), [this] { SaveAccounts(); });
    return isSaved;
}

void World::RunFeatures(const std::vector<std::string>& names)
{
    std::set<std::string> running;
    std::vector<std::string> all = names;
    // Goes by index because the list grows on the way: needed features are appended and get their
    // own turn. Since insert reports a name as new only once, its needs are added once and the
    // loop ends.
    for (size_t i = 0; i < all.size(); ++i) {
        // A copy, since appending to the list may move its strings.
        const std::string wanted = all[i];
        std::string known = "all, none";
        for (const auto& [name, feature] : Service::Features()) {
            known += ", " + name;
            if ((wanted == name || wanted == "all") && running.insert(name).second)
                std::ranges::copy(feature.needs, std::back_inserter(all));
        }
        // Throws before any service is touched, so a wrong name leaves the running features as
        // they were. "none" passes but matches nothing.
        if (!Service::Features().contains(wanted) && wanted != "all" && wanted != "none")
            throw engine::Error("There is no feature \"" + wanted + "\". Choose from: " + known);
    }

    // Has to come before m_features is cleared, as only its pointers tell the services of features
    // from the permanent ones.
    std::erase_if(services, [this](const auto& service) {
        return std::ranges::any_of(m_features,
                                   [&](const auto& each) { return each.second == service.get(); });
    });
    m_features.clear();
    for (const std::string& name : running) {
        services.push_back(Service::Features().at(name).create(*this));
        services.back()->OpenAt(LevelOf(name));
        m_features[name] = services.back().get();
    }
    // Waits until every feature is registered, so that a check can find the others through
    // Feature.
    for (const auto& [name, feature] : m_features)
        feature->CheckData();
    campaigns.RunThoseOf(std::move(running));
}

Service* World::Feature(const std::string& name) const
{
    const auto found = m_features.find(name);
    return found == m_features.end() ? nullptr : found->second;
}

bool World::TakesGems() const
{
    // A feature counts only while it runs. Campaigns are asked for the present moment, if no
    // feature has settled it.
    const auto spendsThem = [this](const auto& entry) {
        return entry.second.spendsGems && Feature(entry.first);
    };
    return std::ranges::any_of(Service::Features(), spendsThem) || campaigns.TakeGems(scheduler.Seconds());
}

}
