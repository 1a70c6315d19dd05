#include "server/World.h"

#include "engine/core/Error.h"
#include "server/Files.h"
#include "server/services/Service.h"

#include <algorithm>
#include <filesystem>
#include <functional>
#include <iterator>
#include <limits>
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
    for (const std::string& needed : Service::Features().at(feature).needs)
        level = std::max(level, LevelOf(needed));
    return level;
}

Json PresentDataOf(const std::string& feature)
{
    const bool hasFile = std::filesystem::exists(ServerFolder() + "/data/" + feature + ".json");
    return (hasFile ? ReadData(feature + ".json") : Json::Object()).Set("level", LevelOf(feature));
}

}

World::World(Clock clock, uint64_t seed, std::string accountsFile, std::string signingKey)
    : scheduler(clock),
      random(~seed),
      players(accountsFile),
      wallet(
          scheduler,
          [this](Player& player, const Json& entry, Json& granted) {
              return std::ranges::any_of(
                  services, [&](const auto& service) { return service->TakeGoods(player, entry, granted); });
          },
          std::bind_front(&World::IsOfUse, this)),
      featureData(accountsFile.empty() ? "" : accountsFile + ".seasons"),
      api(*this, std::move(signingKey))
{
    if (!players.All().empty())
        featureData.Load();
    for (const Service::Factory create : Service::Factories())
        services.push_back(create(*this));
    for (const auto& service : services)
        service->CheckData();
}

World::~World() = default;

bool World::SaveAccounts()
{
    for (const auto& [name, service] : m_features)
        if (IsOffered(name))
            featureData.NoteSeasons(name, scheduler.Seconds());
    const bool isSaved = players.Save();
    if (!isSaved) {
        m_nextSave.Start(std::chrono::seconds(10), [this] { SaveAccounts(); });
        return false;
    }
    m_nextSave.Stop();
    featureData.Save(); // after the records that they have settled
    return true;
}

void World::RunFeatures(const std::vector<std::string>& names)
{
    std::set<std::string> running;
    std::vector<std::string> all = names;
    for (size_t i = 0; i < all.size(); ++i) {
        const std::string wanted = all[i];
        std::string known = "all, none";
        for (const auto& [name, feature] : Service::Features()) {
            known += ", " + name;
            if ((wanted == name || wanted == "all") && running.insert(name).second)
                std::ranges::copy(feature.needs, std::back_inserter(all));
        }
        if (!Service::Features().contains(wanted) && wanted != "all" && wanted != "none")
            throw engine::Error("There is no feature \"" + wanted + "\". Choose from: " + known);
    }

    while (!m_features.empty())
        Close(m_features.begin()->first);
    // Those that a feature needs come first: its ended seasons may ask them.
    const std::function<void(const std::string&)> open = [&](const std::string& name) {
        if (Feature(name))
            return;
        std::ranges::for_each(Service::Features().at(name).needs, open);
        Open(name);
        if (!featureData.NextChange(name)) // Earlier data can't be mended any more, and the next are checked.
            Feature(name)->CheckData();
    };
    std::ranges::for_each(running, open);
    campaigns.RunThoseOf(std::move(running));
    AwaitNewData();
}

// Runs the feature by the data that count now. When a change of them begins to count, the service of the
// earlier ones first settles what all players have won.
void World::Open(const std::string& feature, Opening opening)
{
    const Json present = PresentDataOf(feature);
    if (featureData.Read(feature, present, scheduler.Seconds()) && featureData.NextChange(feature) &&
        opening == Opening::Offered)
        CheckNewData(feature, present);
    const int64_t time = StartOfFirstMatch();
    if (featureData.BeginChange(feature, time)) {
        Create(feature, opening);
        for (auto& [id, player] : players.All())
            if (player.records.contains(Service::Features().at(feature).record))
                Feature(feature)->EnterSeasons(player);
        Close(feature);
        featureData.EndChange(feature, time);
    }
    Create(feature, opening);
}

void World::Create(const std::string& feature, Opening opening)
{
    services.push_back(Service::Features().at(feature).create(*this));
    services.back()->OpenAt(featureData.Of(feature)["level"].Int());
    m_features[feature] = services.back().get();
    if (opening == Opening::Reopened)
        m_reopened = services.back().get();
}

// A mistake in them has to show now, and not when they begin to count.
void World::CheckNewData(const std::string& feature, const Json& data)
{
    struct Restored {
        ~Restored() { place = std::move(kept); }
        FeatureData& place;
        FeatureData kept;
    };
    const Restored restored{featureData, std::exchange(featureData, FeatureData(""))};
    featureData.Read(feature, data, scheduler.Seconds());
    Service::Features().at(feature).create(*this)->CheckData();
}

int64_t World::StartOfFirstMatch()
{
    int64_t start = scheduler.Seconds();
    for (const auto& [id, player] : players.All())
        start = std::min(start, player.atTableSince.value_or(start));
    return start;
}

void World::AwaitNewData()
{
    int64_t next = std::numeric_limits<int64_t>::max();
    for (const auto& [name, service] : m_features)
        next = std::min(next, featureData.NextChange(name).value_or(next));
    if (next == std::numeric_limits<int64_t>::max()) {
        m_nextData.Stop();
        return;
    }
    const int64_t wait = std::max<int64_t>(next - scheduler.Seconds(), 1);
    m_nextData.Start(std::chrono::seconds(wait), [this] {
        TakeNewData();
        SaveAccounts();
    });
}

void World::TakeNewData()
{
    std::vector<std::string> due;
    for (const auto& [name, service] : m_features)
        if (featureData.NextChange(name).value_or(std::numeric_limits<int64_t>::max()) <= StartOfFirstMatch())
            due.push_back(name);
    for (const std::string& name : due) {
        Close(name);
        Open(name);
    }
    AwaitNewData();
}

void World::Close(const std::string& feature)
{
    const auto closed = m_features.extract(feature);
    std::erase_if(services, [&](const auto& service) { return service.get() == closed.mapped(); });
}

World::Reopened::Reopened(World& world, std::string name) : m_world(world)
{
    if (world.Feature(name))
        return;
    world.Open(name, Opening::Reopened);
    m_name = std::move(name);
}

World::Reopened::~Reopened()
{
    if (m_name.empty())
        return;
    m_world.Close(m_name);
    m_world.m_reopened = nullptr;
}

Service* World::Feature(const std::string& name) const
{
    const auto found = m_features.find(name);
    return found == m_features.end() ? nullptr : found->second;
}

bool World::IsOffered(const std::string& feature) const
{
    const Service* service = Feature(feature);
    return service && !IsReopened(service);
}

bool World::IsOfUse(const Json& good) const
{
    if (good["gTe"].Text() == "V")
        return std::ranges::any_of(rooms.Tables(),
                                   [&](const auto& table) { return table.second.Accepts(good); });
    const auto usesIt = [&, kind = good["gTe"].Text()](const auto& feature) {
        return std::ranges::count(feature.second.goods, kind) > 0 && IsOffered(feature.first);
    };
    return !wallet.BelongsToFeature(good) || std::ranges::any_of(Service::Features(), usesIt);
}

bool World::TakesGems() const
{
    const auto spendsThem = [this](const auto& entry) {
        return entry.second.spendsGems && IsOffered(entry.first);
    };
    return std::ranges::any_of(Service::Features(), spendsThem) || campaigns.TakeGems(scheduler.Seconds());
}

void World::EnterSeasons(Player& player)
{
    TakeNewData();
    player.nextSeasonEnd = std::numeric_limits<int64_t>::max();
    for (const auto& service : services)
        service->EnterSeasons(player);
    for (const auto& [name, feature] : Service::Features()) {
        if (Feature(name) || !player.records.contains(feature.record))
            continue;
        const Reopened reopened(*this, name);
        Feature(name)->EnterSeasons(player);
    }
}

Json World::Outgoing(const Json& message) const
{
    const Json usable = wallet.Usable(message);
    return isPlain ? Addition::RemovedFrom(usable) : usable;
}

}
