#include "server/features/Seasons.h"

#include "engine/core/Error.h"

#include <algorithm>
#include <chrono>
#include <limits>

namespace server {

namespace {

constexpr int64_t firstMonday = 4 * day; // 5 January 1970
constexpr size_t mostOtherSeasons = 4;

// Returns the start of the season to which the record really belongs.
int64_t OwnStart(const Json& record, int64_t otherwise)
{
    return record["laterStart"].Long(record["seasonStart"].Long(otherwise));
}

int64_t StartOf(const Json& other)
{
    return other["record"]["seasonStart"].Long();
}

void MoveMembers(const std::vector<std::string>& names, Json& from, Json& to)
{
    for (const std::string& name : names) {
        to.Set(name, from[name]);
        from.Remove(name);
    }
}

}

const Json& LookAt(const Json& looks, int64_t time)
{
    const std::chrono::sys_seconds moment{std::chrono::seconds(time)};
    const std::chrono::year_month_day date(std::chrono::floor<std::chrono::days>(moment));
    const auto begun = std::ranges::count_if(
        looks, [&](const Json& look) { return unsigned(look["fromMonth"].Int()) <= unsigned(date.month()); });
    return looks[(size_t(begun) + looks.Count() - 1) % looks.Count()];
}

Seasons::Seasons(const Json& data)
    : m_first(firstMonday + data["startHour"].Long() * hour),
      m_length(data.Need<int64_t>("hours") * hour),
      m_distance(m_length + data["pauseHours"].Long() * hour),
      m_plans(data["plans"]),
      m_from(data["from"].Long()),
      m_until(data["until"].Long(std::numeric_limits<int64_t>::max())),
      m_areEnding(data["isEnding"].Bool())
{
    if (m_length <= 0 || m_distance < m_length)
        throw engine::Error("A feature's season has no length");
}

Season Seasons::At(int64_t now) const
{
    if (m_areEnding)
        return {int(m_until / hour), m_until, m_until};
    const int64_t time = std::min(now, m_until - 1);
    const Season season = BegunAt(StartAt(time));
    return time < season.end ? season : After(season, 1);
}

Season Seasons::After(const Season& season, int64_t seasons) const
{
    return BegunAt(StartAt(season.start) + seasons * m_distance);
}

int64_t Seasons::StartAt(int64_t time) const
{
    return m_first + (time - m_first) / m_distance * m_distance;
}

Season Seasons::WithId(int64_t id) const
{
    return BegunAt(id * hour);
}

std::optional<Season> Seasons::WithNumber(int64_t number) const
{
    constexpr int64_t leastId = 45 * 365 * day / hour; // No season began before 2014.
    return number < leastId ? std::optional(BegunAt(m_first + number * m_distance)) : std::nullopt;
}

bool Seasons::WasByEarlierData(int64_t id) const
{
    return id * hour < m_from;
}

// The id is the hour of the start, which no change of the data's hours can set back.
Season Seasons::BegunAt(int64_t start) const
{
    const auto number = size_t((start - m_first) / m_distance);
    const int64_t end = StartAt(start) + m_length;
    if (start < m_from && m_from < end)
        start = m_from;
    return {int(start / hour), start, end, m_plans.IsEmpty() ? Json() : m_plans[number % m_plans.Count()]};
}

// The record holds the start of its season ("seasonStart"). After the date has been set back it also holds
// the "laterStart" of the season to which it really belongs, until the date is right again or the next season
// shows that the earlier date was the right one. "otherSeasons" has the records of the others, the start of
// the season in which each was "left", and what it "owed" when that had ended.
Seasons::Entry Seasons::Enter(Json& record, int64_t now, const Rules& rules) const
{
    Entry entry{At(now)};
    const Season& season = entry.season;
    if (record.Has("season"))
        ReplaceNumbers(record, entry, rules);
    const int64_t shown = record["seasonStart"].Long(season.start);
    const int64_t own = OwnStart(record, season.start);
    const bool isKnown = std::ranges::any_of(
        record["otherSeasons"], [&](const Json& other) { return StartOf(other) == season.start; });
    if (season.start == own)
        record.Remove("laterStart");
    else if (isKnown || season.start > shown)
        Change(record, entry, rules);
    else if (season.start < shown)
        record.Set("laterStart", own);
    record.Set("seasonStart", season.start);
    return entry;
}

// Earlier versions counted the seasons. When these became longer, their numbers went back, and the records
// with higher ones waited for years.
void Seasons::ReplaceNumbers(Json& record, Entry& entry, const Rules& rules) const
{
    const auto startOf = [this](const Json& numbered) {
        const auto season = WithNumber(numbered["season"].Long());
        return season ? season->start : std::numeric_limits<int64_t>::max();
    };
    std::vector<Json> others;
    for (Json other : record["otherSeasons"]) {
        const int64_t start = std::min(startOf(other["record"]), entry.season.start - hour);
        others.push_back(
            other.Set("record", Json(other["record"]).Remove("season").Set("seasonStart", start)));
    }
    record.Set("seasonStart", std::min(startOf(record), entry.season.start))
        .Remove("season")
        .Remove("laterSeason");
    Settle(others, record, entry, rules);
    record.Set("otherSeasons", others);
}

void Seasons::Change(Json& record, Entry& entry, const Rules& rules)
{
    std::vector<Json> others(record["otherSeasons"].begin(), record["otherSeasons"].end());
    Json next = Json::Object();
    MoveMembers(rules.lasting, record, next);
    const Json left = record["seasonStart"];
    if (const Json later = record["laterStart"])
        record.Set("seasonStart", later);
    record.Remove("otherSeasons").Remove("laterStart");
    if (left)
        others.push_back(Json::Object({{"record", record}, {"left", left}}));

    Settle(others, next, entry, rules);
    const auto isPresent = [&](const Json& other) { return StartOf(other) == entry.season.start; };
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

// Collects what those of them owe that have ended. The record holds the lasting members.
void Seasons::Settle(std::vector<Json>& others, Json& record, Entry& entry, const Rules& rules)
{
    for (Json& other : others) {
        const bool hasEnded = other["left"].Long(StartOf(other)) < entry.season.start;
        const bool isEmpty = other["record"].Count() == 1; // The player had no part in it.
        if (!hasEnded || isEmpty || other.Has("owed"))
            continue;
        Json ended = other["record"];
        MoveMembers(rules.lasting, record, ended);
        other.Set("owed", rules.collect(ended));
        MoveMembers(rules.lasting, ended, record);
        for (const Json& good : other["owed"])
            entry.owed.Add(good);
    }
}

}
