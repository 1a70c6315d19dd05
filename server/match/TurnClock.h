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
        m_timer.Start(turnTime, [this] { RunBank(); });
    }
    void Stop()
    {
        if (std::exchange(m_isBankRunning, false))
            *m_bank = BankLeft();
        m_timer.Stop();
    }

    Duration TurnTimeLeft() const { return m_isBankRunning ? Duration() : m_timer.Remaining(); }
    Duration TimeLeftIn(const Duration& bank) const
    {
        return m_isBankRunning && &bank == m_bank ? BankLeft() : bank;
    }

private:
    Duration BankLeft() const { return std::max<Duration>(m_timer.Remaining() - longestWay, {}); }

    void RunBank()
    {
        m_isBankRunning = true;
        m_timer.Start(*m_bank + longestWay, m_handlers.onBankEmpty);
        m_handlers.onBankStarted();
    }

    Timer m_timer;
    Handlers m_handlers;
    Duration* m_bank = nullptr; // of the player to move
    bool m_isBankRunning = false;
};

}
