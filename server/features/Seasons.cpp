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

Season Seasons::Enter(Json& record, int64_t now, const Settle& settle) const
{
    const Season present = At(now);
    const Json entered = record["season"];
    if (entered && entered.Int() != present.id)
        record = settle(Number(entered.Int()), record);
    record.Set("season", present.id);
    return present;
}

Season Seasons::Number(int64_t id) const
{
    const int64_t start = m_first + id * (m_length + m_pause);
    return {int(id), start, start + m_length,
            m_plans.IsEmpty() ? Json() : m_plans[size_t(id) % m_plans.Count()]};
}

}
