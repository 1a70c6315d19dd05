/*
 * Holds what services share: seasons that wait for a running match, grants at its end, and the
 * lists in which services register. EnterSeason and AfterMatch both rely on the time at which the
 * player sat down.
 */
#include "server/services/Service.h"

#include <algorithm>

namespace server {

namespace {

// Most matches take no longer than this. The client asks again then.
constexpr int64_t usualRestOfMatch = 5 * 60;

}

Service::~Service()
{
    // The commands are bound to this object, so they must not outlive it.
    for (const std::string& path : m_paths)
        m_world.api.Remove(path);
}

Season Service::EnterSeason(Player& player, Json& record, const Seasons& seasons,
                            const Seasons::Rules& rules) const
{
    auto [season, owed] = seasons.Enter(record, player.atTableSince.value_or(Now()), rules);
    Wallet::Owe(player, owed);
    season.start = AfterMatch(player, season.start);
    if (season.end <= Now()) // A match still counts for it.
        season.end = Now() + usualRestOfMatch;
    return season;
}

int64_t Service::AfterMatch(const Player& player, int64_t moment) const
{
    // Only a moment that has passed since the player sat down waits. Seated at 1000, with a moment
    // at 1200 and the time now 1300, he gets 1600.
    const bool waits = player.atTableSince && *player.atTableSince < moment && moment <= Now();
    return waits ? Now() + usualRestOfMatch : moment;
}

// The client takes the match's coins from the list if there is one.
void Service::GrantForMatch(Player& player, const Json& goods, Json& data) const
{
    const Json before = data["rGs"] ? data["rGs"] : Wallet::Coins(data["cGs"].Long());
    data.Set("rGs", Wallet::Sum(before, m_world.wallet.Grant(player, goods)));
}

int64_t Service::SecondsUntil(const Json& moment, int64_t longest) const
{
    const int64_t left = moment.Long() - Now();
    return left > longest ? 0 : std::max<int64_t>(left, 0);
}

size_t Service::IndexFor(const Player& player, const Json& entries)
{
    const auto isReached = [&](const Json& entry) { return player.level >= entry["fromLevel"].Int(); };
    // Counting works as an index only if the entries ascend by "fromLevel". With 1, 5 and 10,
    // level 7 reaches two and gets index 1.
    return size_t(std::max<int64_t>(std::ranges::count_if(entries, isReached), 1) - 1);
}

std::vector<Service::Factory>& Service::Factories()
{
    // Created at the first call, so static objects in other files can register in any order.
    static std::vector<Factory> factories;
    return factories;
}

std::map<std::string, Service::Registration>& Service::Features()
{
    static std::map<std::string, Registration> features;
    return features;
}

}
