/*
 * Keeps the ids of scheduled notifications in m_pending and runs one Fire task for each. Whichever
 * of Fire and Cancel erases the id first writes the outcome, so no id is both shown and cancelled.
 */
#include "engine/device/Notifications.h"

#include "engine/device/Reports.h"

namespace engine::device {

using data::Json;

namespace {

void Write(const char* event, int id, Json values = Json::Object())
{
    Report("notifications", values.Set("event", event).Set("id", id));
}

}

int LocalNotifications::Send(const Notification& notification, const std::string& channelId)
{
    const int id = ++m_lastId;
    // For example, 30 at 12:00:00 for a fireTime of 12:00:30, and negative for a past time.
    const double delay = (notification.fireTime - data::DateTime::LocalNow()).TotalSeconds();
    Write("scheduled", id,
          Json::Object({{"channel", channelId},
                        {"title", notification.title},
                        {"text", notification.text},
                        {"delay", delay}}));
    m_pending.insert(id);
    Fire(id, delay);
    return id;
}

Task<> LocalNotifications::Fire(int id, double delay)
{
    co_await RealSeconds(delay);
    if (m_pending.erase(id))
        Write("shown", id);
}

void LocalNotifications::Cancel(int id)
{
    if (m_pending.erase(id))
        Write("cancelled", id);
}

void LocalNotifications::CancelAll()
{
    // Cancel erases from the set, which would invalidate a running iterator.
    while (!m_pending.empty())
        Cancel(*m_pending.begin());
}

}
