/*
 * Advances timers from one routine that runs while the manager has running timers. Start puts a
 * timer in the manager's list and Stop takes it out; each pass copies that list to a buffer and
 * calls Advance, which raises the tick, repeat or completion event. Handlers may start, stop or
 * destroy timers during a pass. Delay, Repeat and Tick borrow pooled timers, which go back on
 * completion or cancellation.
 */
#include "dormant/engine/scene/Timer.h"

#include "engine/core/Clock.h"
#include "engine/scene/World.h"

namespace engine {

namespace {

// Without this tolerance the minimum interval, slightly over one frame, would fire only every other frame.
constexpr double slack = 0.0001;

}

Timer::Timer(const Ref<TimerManager>& manager, double interval, int repeatCount, Action complete,
             Action repeat)
    : m_manager(manager)
{
    Reset(interval, repeatCount);
    if (complete)
        OnComplete.Add(nullptr, std::move(complete));
    if (repeat)
        OnRepeat.Add(nullptr, std::move(repeat));
}

Timer::~Timer()
{
    if (m_manager)
        m_manager->RemoveTimer(*this);
}

Timer& Timer::Start()
{
    if (!std::exchange(m_running, true)) {
        if (m_manager)
            m_manager->AddTimer(*this);
        Fire(OnStart, "onStart");
    }
    return *this;
}

Timer& Timer::Stop()
{
    if (std::exchange(m_running, false)) {
        // The timer stays in the buffer of a running pass, where m_stopped decides whether it is
        // still advanced.
        if (m_manager)
            std::erase(m_manager->m_timers, this);
        Fire(OnStop, "onStop");
    }
    return *this;
}

Timer& Timer::Reset()
{
    Stop();
    m_remainingCount = m_repeatCount;
    m_time = 0;
    return *this;
}

Timer& Timer::Reset(double interval, int repeatCount)
{
    m_repeatCount = repeatCount;
    m_interval = interval > minTickTime ? interval : minTickTime;
    return Reset();
}

void Timer::Complete()
{
    if (m_interval > m_time)
        Advance(m_interval - m_time);
}

void Timer::Clear()
{
    Stop();
    for (Event<>* event : {&OnRepeat, &OnComplete, &OnStart, &OnStop, &OnTick})
        event->Clear();
}

double Timer::Progress() const
{
    // With 3 intervals of 2 seconds, one of them over and 1 second into the next, this is (1 + 2 *
    // 1) / (2 * 3) = 0.5.
    return IsLooping() ? m_time / m_interval
                       : (m_time + m_interval * CurrentCount()) / (m_interval * m_repeatCount);
}

bool Timer::IsOver(double time) const
{
    return time >= m_interval - slack;
}

void Timer::Advance(double seconds)
{
    // A completed timer keeps its time, so a further advance only ticks and cannot complete it
    // twice.
    const bool wasOver = IsOver(m_time);
    m_time += seconds;
    if (wasOver || !IsOver(m_time))
        return Fire(OnTick, "onTick");

    // A jump may span several intervals: at 3.5 seconds with an interval of 1, three have passed,
    // and 5 remaining become 2 with a single OnRepeat. The minimum of 1 covers times just short of
    // the interval.
    const double passed = std::max(std::floor((m_time + slack) / m_interval), 1.0);
    if (m_remainingCount != 0 && passed >= m_remainingCount) {
        // An OnStop handler may destroy the timer, so its life is checked before the members are
        // used again.
        const Life life = LifeToken();
        Stop();
        if (life.IsAlive())
            Fire(OnComplete, "onComplete");
        return;
    }
    if (m_remainingCount > 0)
        m_remainingCount -= int(passed);
    // The time is cleared first so that a handler sees the new interval, and nothing may follow
    // Fire because the timer may be gone.
    m_time = 0;
    Fire(OnRepeat, "onRepeat");
}

void Timer::Fire(const Event<>& event, const char* name) const
{
    // A handler may destroy the timer.
    const console::Channel log = m_manager ? m_manager->m_log : console::Write;
    // An error in one handler must not keep the pass from reaching the other timers.
    try {
        event.RaiseUnguarded();
    } catch (const std::exception& error) {
        log(console::Level::Error, std::string("Timer ") + name + " callback error" + error.what());
    }
}

// The pool hands out plain pointers while m_lent owns the timers. Clearing on return keeps old
// handlers from firing for the next borrower.
TimerManager::TimerManager(Stopped stopped, console::Channel log)
    : m_stopped(stopped),
      m_log(log),
      m_pool([this] { return m_lent.emplace_back(std::make_unique<Timer>(this, 0, 1)).get(); }, 8, {},
             [](Timer* timer) { timer->Clear(); })
{
}

TimerManager::~TimerManager()
{
    EndLife();
}

void TimerManager::AddTimer(Timer& timer)
{
    // The stamp is stale after an idle time, which must not count as elapsed.
    if (m_timers.empty())
        m_stamp = Clock::RealNow();
    m_timers.push_back(&timer);
    // A timer that is restarted before the current pass reaches it waits for the next pass.
    std::ranges::replace(m_timersBuffer, &timer, nullptr);
    if (!m_loop.IsRunning())
        m_loop = Loop();
}

void TimerManager::RemoveTimer(Timer& timer)
{
    std::erase(m_timers, &timer);
    // Nulling instead of erasing keeps the indices of a running pass valid.
    std::ranges::replace(m_timersBuffer, &timer, nullptr);
}

Routine TimerManager::Loop()
{
    while (!m_timers.empty()) {
        co_await NextFrame();
        if (World::Current().IsQuitting())
            break;
        UpdateTimers();
    }
}

void TimerManager::UpdateTimers()
{
    const double now = Clock::RealNow();
    const double elapsed = now - m_stamp;
    // The stamp is kept, so short frames add up: at a steady 120 frames per second every second
    // frame makes a pass.
    if (elapsed < Timer::minTickTime - slack)
        return;
    m_stamp = now;
    m_timersBuffer = m_timers;
    for (size_t i = 0; i < m_timersBuffer.size(); ++i) {
        Timer* timer = m_timersBuffer[i];
        if (timer && (timer->IsRunning() || m_stopped == Stopped::Advanced))
            timer->Advance(elapsed);
    }
    m_timersBuffer.clear();
}

void TimerManager::CallUnless(const Test& cancel, const Action& action, Timer* timer)
{
    if (cancel && cancel())
        Despawn(timer);
    else if (action)
        action();
}

void TimerManager::Delay(double interval, Action onComplete, Test cancel)
{
    Timer* timer = Spawn();
    timer->Restart(interval, 1);
    timer->OnComplete.Add(this,
                          [this, timer, onComplete = std::move(onComplete), cancel = std::move(cancel)] {
                              // A cancelled delay still lasts its full interval before the timer
                              // goes back.
                              if ((!cancel || !cancel()) && onComplete)
                                  onComplete();
                              Despawn(timer);
                          });
}

void TimerManager::Repeat(double interval, int repeatCount, Action onRepeat, Test cancel)
{
    Timer* timer = Spawn();
    // With a count of 0 OnComplete never comes, so the timer runs until the predicate cancels it.
    timer->Restart(interval, repeatCount);
    timer->OnRepeat.Add(this, [this, timer, onRepeat = std::move(onRepeat), cancel = std::move(cancel)] {
        CallUnless(cancel, onRepeat, timer);
    });
    timer->OnComplete.Add(this, &TimerManager::Despawn, timer);
}

void TimerManager::Tick(Action onTick, Test cancel, double timeout)
{
    Timer* timer = Spawn();
    // The timeout is the single interval. An advance within it calls onTick; the one that reaches
    // the end does not.
    timer->Restart(timeout, 1);
    timer->OnTick.Add(this, [this, timer, onTick = std::move(onTick), cancel = std::move(cancel)] {
        CallUnless(cancel, onTick, timer);
    });
    timer->OnComplete.Add(this, &TimerManager::Despawn, timer);
}

}
