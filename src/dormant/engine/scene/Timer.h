#pragma once

#include "dormant/engine/core/Pool.h"
#include "engine/core/Console.h"
#include "engine/core/Event.h"
#include "engine/scene/Routine.h"

#include <memory>

namespace engine {

class TimerManager;

// Measures an interval of real time, once or repeatedly. It advances once per frame and discards the time
// beyond an interval. Time spent in the background is added all at once.
class Timer : public Owner {
public:
    using Action = std::function<void()>;

    // The shortest interval, which fires every frame.
    static constexpr double minTickTime = 0.0167;

    // The timer starts stopped. A repeat count of 0 is endless. Without a manager it never advances.
    Timer(const Ref<TimerManager>& manager, double interval, int repeatCount, Action onComplete = {},
          Action onRepeat = {});
    ~Timer() override; // raises no event
    Timer(const Timer&) = delete;

    Event<> OnRepeat;   // an interval has ended, and others follow
    Event<> OnComplete; // the last one has ended
    Event<> OnStart;
    Event<> OnStop; // comes before onComplete too
    Event<> OnTick; // each time it is advanced within an interval

    Timer& Start(); // resumes where it was stopped
    Timer& Stop();
    Timer& Reset(); // stops it and rewinds to the first interval
    Timer& Reset(double interval, int repeatCount);
    Timer& Restart() { return Reset().Start(); }
    Timer& Restart(double interval, int repeatCount) { return Reset(interval, repeatCount).Start(); }
    void Complete(); // ends the current interval now
    void Clear();    // stops it and drops all handlers

    double Interval() const { return m_interval; }
    int RepeatCount() const { return m_repeatCount; }
    double CurrentDeltaTime() const { return m_time; } // of the current interval
    int RemainingCount() const { return m_remainingCount; }
    int CurrentCount() const { return m_repeatCount - m_remainingCount; }
    bool IsRunning() const { return m_running; }
    bool IsLooping() const { return m_repeatCount < 1; }
    bool IsComplete() const { return m_remainingCount == 1 && IsOver(m_time); }
    double Progress() const; // of all intervals, 0 to 1; of the current one if it is endless

private:
    friend class TimerManager;

    bool IsOver(double time) const;
    void Advance(double seconds);
    void Fire(const Event<>& event, const char* name) const;

    Ref<TimerManager> m_manager;
    double m_interval;
    int m_repeatCount;
    double m_time = 0;
    int m_remainingCount;
    bool m_running = false;
};

// Advances its running timers once per frame, and pools timers for fire-and-forget work.
class TimerManager : public Owner {
public:
    using Action = Timer::Action;
    using Test = std::function<bool()>;

    // What happens to a timer that another one's handler has stopped in the same pass.
    enum class Stopped { Advanced, Skipped };

    TimerManager(Stopped stopped, console::Channel log);
    ~TimerManager() override;

    // Each of these checks its cancel predicate, if it has one, just before it would call back.
    void Delay(double interval, Action onComplete, Test cancel = {});
    // The end of the last interval is not a repeat: n intervals make n - 1 calls.
    void Repeat(double interval, int repeatCount, Action onRepeat, Test cancel = {});
    void Tick(Action onTick, Test cancel, double timeout);

    // Direct access to the pool.
    Timer* Spawn() { return m_pool.Spawn(); }
    void Despawn(Timer* timer) { m_pool.Despawn(timer); }

private:
    friend class Timer;

    void AddTimer(Timer& timer);
    void RemoveTimer(Timer& timer);
    void CallUnless(const Test& cancel, const Action& action, Timer* timer);
    void UpdateTimers();
    Routine Loop();

    Stopped m_stopped;
    console::Channel m_log;
    std::vector<std::unique_ptr<Timer>> m_lent; // owns every timer that the pool has created
    Pool<Timer*> m_pool;
    std::vector<Timer*> m_timers;       // running, in the order of their start
    std::vector<Timer*> m_timersBuffer; // the timers of the current pass
    double m_stamp = 0;
    Routine m_loop;
};

}
