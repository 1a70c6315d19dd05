#include "server/features/Seasons.h"

#include "engine/core/Error.h"

namespace server {

namespace {

constexpr int64_t firstMonday = 4 * day; // 5 January 1970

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
// one.
Seasons::Entry Seasons::Enter(Json& record, int64_t now, const Settle& settle) const
{
    const Season present = At(now);
    const int entered = record["season"].Int(present.id);
    const int later = record["laterSeason"].Int(entered);
    Json owed = Json::Array();
    if (present.id < entered) {
        record.Set("laterSeason", later);
    } else if (later > entered && present.id == later) {
        record.Remove("laterSeason");
    } else if (present.id > entered) {
        End end = settle(Number(present.id > later ? later : entered), record);
        record = std::move(end.record);
        owed = std::move(end.owed);
    }
    record.Set("season", present.id);
    return {present, owed};
}

Season Seasons::Number(int64_t id) const
{
    const int64_t start = m_first + id * (m_length + m_pause);
    return {int(id), start, start + m_length,
            m_plans.IsEmpty() ? Json() : m_plans[size_t(id) % m_plans.Count()]};
}

}
