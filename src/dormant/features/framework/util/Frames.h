#pragma once

#include "dormant/engine/scene/Ticker.h"
#include "dormant/features/framework/util/Promise.h"
#include "engine/scene/Singleton.h"

namespace features::framework {

class Ticker final : public engine::Ticker, public engine::Singleton<Ticker> {
    COMPONENT(Ticker)

public:
    Ticker() : engine::Ticker(engine::TimerManager::Stopped::Skipped, engine::console::Write) {}

    Event<> OnStageClick;

protected:
    void OnFrame() override;
};

// Gives the features' code that is not a component a callback in a later frame. It has no part in a
// coroutine, where `co_await engine::Frames(2)` does the same.
class Frames : public engine::TickerFace<Frames, Ticker> {};

// Counts intervals in real time.
class Timer : public engine::TimerOn<Frames> {
public:
    using TimerOn::Delay;
    using TimerOn::TimerOn;

    // The promise reports its progress, and a cancelled token rejects it with a CancelException.
    static Promise<> Delay(double interval, PromiseToken* token = nullptr);
};

// Events and states of the whole program.
class AppTools {
public:
    static bool IsRunning() { return Frames::IsRunning(); }
    static Event<>& OnScreenSizeChange();
    // A press anywhere on the screen, or a key.
    static Event<>& OnStageClick();
    // Ends with two such presses within half a second. The result is false if this time passes without them.
    static Task<bool> WaitForDoubleTap(double maxLifeTime = 30);
};

}
