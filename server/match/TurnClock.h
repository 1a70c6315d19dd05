#pragma once

#include "server/net/Scheduler.h"

namespace server {

// Times one turn: first the turn time runs, then the player's time bank.
class TurnClock {
public:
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
        m_timer.Start(turnTime, [this, &bank] {
            m_runningBank = &bank;
            m_timer.Start(bank, m_handlers.onBankEmpty);
            m_handlers.onBankStarted();
        });
    }
    void Stop()
    {
        if (m_runningBank)
            *m_runningBank = m_timer.Remaining();
        m_runningBank = nullptr;
        m_timer.Stop();
    }

    Duration TurnTimeLeft() const { return m_runningBank ? Duration() : m_timer.Remaining(); }
    Duration TimeLeftIn(const Duration& bank) const
    {
        return &bank == m_runningBank ? m_timer.Remaining() : bank;
    }

private:
    Timer m_timer;
    Handlers m_handlers;
    Duration* m_runningBank = nullptr;
};

}
