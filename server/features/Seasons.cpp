#include "server/features/Seasons.h"

#include "engine/core/Error.h"

#include <algorithm>

namespace server {

namespace {

constexpr int64_t firstMonday = 4 * day; // 5 January 1970
constexpr size_t mostOtherSeasons = 4;

int SeasonOf(const Json& other)
{
    return other["record"]["season"].Int();
}

void MoveMembers(const std::vector<std::string>& names, Json& from, Json& to)
{
    for (const std::string& name : names) {
        to.Set(name, from[name]);
        from.Remove(name);
    }
}

}

Seasons::Seasons(const Json& data)
    : m_first(firstMonday + data["startHour"].Long() * hour),
      m_length(data.Need<int64_t>("hours") * hour),
      m_pause(data["pauseHours"].Long() * hour),
      m_plans(data["plans"])
{
    if (m_length <= 0 || m_pause < 0)
        throw engine::Error("A feature's season has no length");
}

Season Seasons::At(int64_t now) const
{
    const Season season = Number((now - m_first) / (m_length + m_pause));
    return now < season.end ? season : Number(season.id + 1);
}

// The record holds its "season". After the date has been set back it also holds the "laterSeason" to which it
// really belongs, until the date is right again or the next season shows that the earlier date was the right
// one. "otherSeasons" has the records of the others, and what each of them "owed" when it had ended.
Seasons::Entry Seasons::Enter(Json& record, int64_t now, const Rules& rules) const
{
    Entry entry{At(now)};
    const int present = entry.season.id;
    const int shown = record["season"].Int(present);
    const int own = record["laterSeason"].Int(shown);
    const bool isKnown = std::ranges::any_of(record["otherSeasons"],
                                             [=](const Json& other) { return SeasonOf(other) == present; });
    if (present == own)
        record.Remove("laterSeason");
    else if (isKnown || present > shown)
        Change(record.Set("season", own), entry, rules);
    else if (present < shown)
        record.Set("laterSeason", own);
    record.Set("season", present);
    return entry;
}

void Seasons::Change(Json& record, Entry& entry, const Rules& rules)
{
    std::vector<Json> others(record["otherSeasons"].begin(), record["otherSeasons"].end());
    Json next = Json::Object();
    MoveMembers(rules.lasting, record, next);
    record.Remove("otherSeasons").Remove("laterSeason");
    if (record.Count() > 1) // more than the number of the season
        others.push_back(Json::Object({{"record", record}}));

    for (Json& other : others) {
        if (SeasonOf(other) >= entry.season.id || other.Has("owed"))
            continue;
        Json ended = other["record"];
        MoveMembers(rules.lasting, next, ended);
        other.Set("owed", rules.collect(ended));
        MoveMembers(rules.lasting, ended, next);
        for (const Json& good : other["owed"])
            entry.owed.Add(good);
    }
    const auto isPresent = [&](const Json& other) { return SeasonOf(other) == entry.season.id; };
    if (const auto known = std::ranges::find_if(others, isPresent); known != others.end()) {
        for (const auto& [member, value] : (*known)["record"].Members())
            next.Set(member, value);
        entry.settled = (*known)["owed"];
        others.erase(known);
    }
    if (others.size() > mostOtherSeasons)
        others.erase(others.begin());
    record = next.Set("otherSeasons", others);
}

Season Seasons::Number(int64_t id) const
{
    const int64_t start = m_first + id * (m_length + m_pause);
    return {int(id), start, start + m_length,
            m_plans.IsEmpty() ? Json() : m_plans[size_t(id) % m_plans.Count()]};
}

}
