#pragma once

#include "server/net/Scheduler.h"

#include <algorithm>
#include <utility>

namespace server {

// Times one turn: first the turn time runs, then the player's time bank. A move that was made in the last
// second may still be on its way then, so the end comes a little later.
class TurnClock {
public:
    static constexpr std::chrono::seconds longestWay{2}; // of the clock to the player and of the move back

    struct Handlers {
        std::function<void()> onBankStarted;
        std::function<void()> onBankEmpty;
    };

    TurnClock(Scheduler& scheduler, Handlers handlers) : m_timer(scheduler), m_handlers(std::move(handlers))
    {
    }

    // The bank is written back when the clock stops, and must live until then.
    void Start(Duration turnTime, Duration& bank)
    {
        Stop();
        m_bank = &bank;
        m_left = turnTime;
        Run();
    }
    void Stop()
    {
        if (m_isBankRunning)
            *m_bank = BankLeft();
        m_isBankRunning = false;
        m_bank = nullptr;
        m_left = {};
        m_timer.Stop();
    }
    // While it is held, no time passes, in this turn and in the next ones.
    void Hold(bool isHeld)
    {
        if (std::exchange(m_isHeld, isHeld) == isHeld)
            return;
        m_left = TimeLeft();
        m_timer.Stop();
        Run();
    }

    Duration TurnTimeLeft() const { return m_isBankRunning ? Duration() : TimeLeft(); }
    Duration TimeLeftIn(const Duration& bank) const
    {
        return m_isBankRunning && &bank == m_bank ? BankLeft() : bank;
    }

private:
    Duration TimeLeft() const { return m_timer.IsRunning() ? m_timer.Remaining() : m_left; }
    Duration BankLeft() const { return std::max<Duration>(TimeLeft() - longestWay, {}); }

    void Run()
    {
        if (!m_bank || m_isHeld)
            return;
        m_timer.Start(m_left, [this] {
            m_left = {};
            m_isBankRunning ? m_handlers.onBankEmpty() : RunBank();
        });
    }
    void RunBank()
    {
        m_isBankRunning = true;
        m_left = *m_bank + longestWay;
        Run();
        m_handlers.onBankStarted();
    }

    Timer m_timer;
    Handlers m_handlers;
    Duration* m_bank = nullptr; // of the player to move
    bool m_isBankRunning = false;
    bool m_isHeld = false;
    Duration m_left{}; // when the timer was started last, or stopped
};

}
