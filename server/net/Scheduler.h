#pragma once

#include "server/net/Clock.h"

#include <functional>
#include <map>

namespace server {

// Runs actions when the server's clock reaches their time. Actions with the same time run in the order in
// which they were added.
class Scheduler {
public:
    explicit Scheduler(Clock clock) : m_clock(clock) {}

    // While an action runs, this is the time at which it was due, so a long jump of the clock has the same
    // effect as many short ones.
    Time Now() const { return m_running.value_or(m_clock.Now()); }
    int64_t Seconds() const; // since 1970, by the system's date

    // The action cannot be cancelled. Objects that may be gone by then use a Timer.
    void After(Duration delay, std::function<void()> action) { Add(delay, std::move(action)); }

    void Advance(Duration duration) { m_clock.Advance(duration); }
    bool RunDue(); // returns whether any action ran
    std::optional<Duration> RealTimeUntilNext() const;

private:
    friend class Timer;
    using Key = std::pair<Time, int64_t>;

    Key Add(Duration delay, std::function<void()> action);

    Clock m_clock;
    std::optional<Time> m_running;
    std::map<Key, std::function<void()>> m_actions;
    int64_t m_added = 0;
};

// At most one scheduled action, which is cancelled when the timer is restarted or destroyed.
class Timer {
public:
    explicit Timer(Scheduler& scheduler) : m_scheduler(scheduler) {}
    Timer(const Timer&) = delete;
    ~Timer() { Stop(); }

    void Start(Duration delay, std::function<void()> action);
    void Stop() { m_scheduler.m_actions.erase(m_key); }
    bool IsRunning() const { return m_scheduler.m_actions.contains(m_key); }
    Duration Remaining() const;

private:
    Scheduler& m_scheduler;
    Scheduler::Key m_key{};
};

}
