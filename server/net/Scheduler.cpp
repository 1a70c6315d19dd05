/*
 * Keeps the actions in a map sorted by due time and then by a running number. RunDue takes them
 * from its front, and a Timer finds its own action by the key.
 */
#include "server/net/Scheduler.h"

#include "server/net/ErrorBoundary.h"

namespace server {

int64_t Scheduler::Seconds() const
{
    const Duration drift = m_clock.Date() - m_clock.Now();
    return std::chrono::floor<std::chrono::seconds>((Now() + drift).time_since_epoch()).count();
}

bool Scheduler::RunDue()
{
    m_clock.Tick();
    const Time now = m_clock.Now();
    while (!m_actions.empty() && m_actions.begin()->first.first <= now) {
        // The action leaves the map before it runs, so it can restart its own timer. Whatever it
        // adds that is already due runs in this loop, too.
        const auto due = m_actions.extract(m_actions.begin());
        m_running = due.key().first;
        RunGuarded(due.mapped());
    }
    const bool hasRun = m_running.has_value();
    m_running.reset();
    return hasRun;
}

std::optional<Duration> Scheduler::RealTimeUntilNext() const
{
    return m_actions.empty() ? std::nullopt : m_clock.RealTimeUntil(m_actions.begin()->first.first);
}

Scheduler::Key Scheduler::Add(Duration delay, std::function<void()> action)
{
    // Numbers start at 1, so the empty key of an unused Timer matches no action.
    return m_actions.emplace(Key(Now() + delay, ++m_added), std::move(action)).first->first;
}

void Timer::Start(Duration delay, std::function<void()> action)
{
    Stop();
    m_key = m_scheduler.Add(delay, std::move(action));
}

Duration Timer::Remaining() const
{
    return IsRunning() ? std::max(m_key.first - m_scheduler.Now(), Duration()) : Duration();
}

}
