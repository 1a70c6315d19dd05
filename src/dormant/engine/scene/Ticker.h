#pragma once

#include "dormant/engine/scene/Timer.h"
#include "engine/core/ErrorBoundary.h"
#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "engine/scene/World.h"

#include <deque>
#include <map>

namespace engine {

// Provides per-frame callbacks and timers for code that is not a component. An exception skips the ticker's
// remaining work in that phase, so users that must not disturb each other get a ticker each.
class Ticker : public Component {
public:
    using Action = std::function<void()>;

    Ticker(TimerManager::Stopped stopped, console::Channel log) : m_timers(stopped, log) {}

    Event<> EachFrame;
    Event<> EachLateFrame;

    // Calls back after that many frames, at least one, in the OnFrame or the OnLateFrame phase.
    void OnEnterFrame(int frames, Action callback) { AddCall(m_enterCalls, frames, std::move(callback)); }
    void OnEndOfFrame(int frames, Action callback) { AddCall(m_endCalls, frames, std::move(callback)); }
    // Checks the predicate every frame and calls back once it is false.
    void WaitWhile(std::function<bool()> test, Action callback);

    TimerManager& Timers() { return m_timers; }

protected:
    void OnFrame() override;
    void OnLateFrame() override;

private:
    using Calls = std::map<int64_t, std::vector<Action>>; // by the number of their frame
    struct Waiting {
        std::function<bool()> test;
        Action callback;
    };

    static void AddCall(Calls& calls, int frames, Action callback);
    static void RunDue(Calls& calls);

    Calls m_enterCalls;
    Calls m_endCalls;
    std::deque<Waiting> m_waiting; // may grow during iteration
    TimerManager m_timers;
};

// Static access to a singleton ticker. Once the ticker is gone, all calls do nothing.
template <class Face, class T, console::Channel log = console::Write>
class TickerFace {
public:
    using Action = Ticker::Action;

    // A routine that must outlive a scene takes the ticker as its first parameter, which makes it the
    // owner.
    static Ref<T> Get()
    {
        auto ticker = T::Instance();
        if (!ticker && IsRunning())
            log(console::Level::Error,
                std::string(ShortName(FullName(typeid(Face)))) +
                    " ticker is null while application is not quitting! using dummy impl");
        return ticker;
    }

    static void OnEnterFrame(int numFrames, Action callback)
    {
        if (auto ticker = Get())
            ticker->OnEnterFrame(numFrames, std::move(callback));
    }
    static void OnEndOfFrame(int numFrames, Action callback)
    {
        if (auto ticker = Get())
            ticker->OnEndOfFrame(numFrames, std::move(callback));
    }
    static void WaitWhile(std::function<bool()> predicate, Action callback)
    {
        if (auto ticker = Get())
            ticker->WaitWhile(std::move(predicate), std::move(callback));
    }
    static bool IsQuitting() { return World::Current().IsQuitting(); }
    static bool IsRunning() { return !IsQuitting(); }
};

// A timer that runs on such a ticker.
template <class Face>
class TimerOn : public Timer {
public:
    using Test = TimerManager::Test;

    explicit TimerOn(double interval, int repeatCount = 1, Action onComplete = {}, Action onRepeat = {})
        : Timer(Manager(), interval, repeatCount, std::move(onComplete), std::move(onRepeat))
    {
    }

    // Fire-and-forget timers; see TimerManager. They keep running across scene changes, so their callbacks
    // must cope with that.
    static void Delay(double interval, Action onComplete, Test cancel = {})
    {
        if (auto manager = Manager())
            manager->Delay(interval, std::move(onComplete), std::move(cancel));
    }
    static void Repeat(double interval, int repeatCount, Action onRepeat, Test cancel = {})
    {
        if (auto manager = Manager())
            manager->Repeat(interval, repeatCount, std::move(onRepeat), std::move(cancel));
    }
    static void Tick(Action onTick, Test cancel, double timeout)
    {
        if (auto manager = Manager())
            manager->Tick(std::move(onTick), std::move(cancel), timeout);
    }

private:
    static Ref<TimerManager> Manager()
    {
        auto ticker = Face::Get();
        return ticker ? &ticker->Timers() : nullptr;
    }
};

}
