/*
 * Turns time into seasons of equal length at equal distances and moves a record from one to the
 * next. At, After and WithId each work out a start and leave the rest to BegunAt, while Enter
 * swaps the records when the season has changed. LookAt stands apart and picks a look by the
 * month.
 */
#include "server/features/Seasons.h"

#include "engine/core/Error.h"

#include <algorithm>
#include <chrono>

namespace server {

namespace {

constexpr int64_t firstMonday = 4 * day; // 5 January 1970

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
    // This needs looks sorted by fromMonth and at least one of them. With months 3, 6, 9 and 12,
    // July gives 2 begun and index 1; January gives 0 and index 3, last year's look.
    const auto begun = std::ranges::count_if(
        looks, [&](const Json& look) { return unsigned(look["fromMonth"].Int()) <= unsigned(date.month()); });
    return looks[(size_t(begun) + looks.Count() - 1) % looks.Count()];
}

Seasons::Seasons(const Json& data)
    : m_first(firstMonday + data["startHour"].Long() * hour),
      m_length(data.Need<int64_t>("hours") * hour),
      m_distance(m_length + data["pauseHours"].Long() * hour),
      m_plans(data["plans"])
{
    if (m_length <= 0 || m_distance < m_length)
        throw engine::Error("A feature's season has no length");
}

Season Seasons::At(int64_t now) const
{
    const Season season = BegunAt(m_first + (now - m_first) / m_distance * m_distance);
    // Within a pause the next season is given, before its start: with 144 hours and a pause of 24,
    // that is from hour 144 on.
    return now < season.end ? season : After(season, 1);
}

Season Seasons::After(const Season& season, int64_t seasons) const
{
    return BegunAt(season.start + seasons * m_distance);
}

Season Seasons::WithId(int64_t id) const
{
    return BegunAt(id * hour);
}

// The id is the hour of the start, which no change of the data's hours can set back.
Season Seasons::BegunAt(int64_t start) const
{
    const auto number = size_t((start - m_first) / m_distance);
    return {int(start / hour), start, start + m_length,
            m_plans.IsEmpty() ? Json() : m_plans[number % m_plans.Count()]};
}

// The record holds the start of its season ("seasonStart") and the record of the "former" one.
Seasons::Entry Seasons::Enter(Json& record, int64_t now, const Rules& rules) const
{
    Entry entry{At(now)};
    const int64_t start = entry.season.start;
    if (record["seasonStart"].Long(start) != start) {
        // Collecting comes before the lasting members are moved out of the record.
        entry.owed = rules.collect(record);
        // Copied before the removal below, which keeps former records from nesting ever deeper. If
        // the time goes back to that season, its record is taken up again.
        const Json former = record["former"];
        Json next = former["seasonStart"].Long() == start ? former : Json::Object();
        MoveMembers(rules.lasting, record.Remove("former"), next);
        record = next.Set("former", record);
    }
    record.Set("seasonStart", start);
    return entry;
}

}
