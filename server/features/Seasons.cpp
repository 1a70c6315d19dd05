#include "server/features/Seasons.h"

#include "engine/core/Error.h"

#include <algorithm>

namespace server {

namespace {

constexpr int64_t firstMonday = 4 * day; // 5 January 1970
constexpr size_t mostOtherSeasons = 8;

int SeasonOf(const Json& other)
{
    return other["record"]["season"].Int();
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
// one. "otherSeasons" has the records of the others, and what each of them "owed" when the player left it.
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
        Change(record, own, entry, rules);
    else if (present < shown)
        record.Set("laterSeason", own);
    record.Set("season", present);
    return entry;
}

void Seasons::Change(Json& record, int from, Entry& entry, const Rules& rules)
{
    Json left = record;
    left.Set("season", from).Remove("laterSeason").Remove("otherSeasons");
    entry.owed = rules.collect(record);
    Json next = Json::Object();
    for (const std::string& member : rules.lasting) {
        next.Set(member, record[member]);
        left.Remove(member);
    }

    std::vector<Json> others;
    for (const Json& other : record["otherSeasons"]) {
        if (SeasonOf(other) != entry.season.id) {
            others.push_back(other);
            continue;
        }
        for (const auto& [member, value] : other["record"].Members())
            next.Set(member, value);
        entry.settled = other["owed"];
    }
    if (left.Count() > 1) // more than the number of the season
        others.push_back(Json::Object({{"record", left}, {"owed", entry.owed}}));
    if (others.size() > mostOtherSeasons)
        others.erase(others.begin());
    if (!others.empty())
        next.Set("otherSeasons", others);
    record = next;
}

Season Seasons::Number(int64_t id) const
{
    const int64_t start = m_first + id * (m_length + m_pause);
    return {int(id), start, start + m_length,
            m_plans.IsEmpty() ? Json() : m_plans[size_t(id) % m_plans.Count()]};
}

}
