#pragma once

#include "engine/core/Event.h"
#include "engine/scene/PerRun.h"

namespace foundation {

// Notices whether the player has claimed, bought or spent something since it was made. The server may answer
// a question before it carries that out, and the answer may still arrive last. It would put the earlier state
// back, so the clients of both backends ask again.
class GoodsWatch {
public:
    bool HaveMoved() const { return m_movesBefore != *moves; }
    // The clients call this when a request that may move goods has succeeded, or has ended without a readable
    // answer, and not before. The game adds the goods of the answer to what it knows, which must not contain
    // them already. A refusal moves nothing: a player who tries again and again would hold up every question.
    static void ReportMove() { ++*moves; }
    // The same for a request that has been watched since it was first sent.
    void ReportOwnMove() const
    {
        if (HaveMoved() || m_balancesBefore != *balances)
            BalanceDoubted.Raise();
        ReportMove();
    }
    // A balance that was asked for moves nothing, but it may contain the goods of a claim whose answer is
    // still to come.
    static void ReportBalance() { ++*balances; }
    // The server has refused what the player seemed able to pay or to claim.
    static void ReportRefusal() { BalanceDoubted.Raise(); }

    // Only a question tells the right balance. Either the server has refused something, or two moves have
    // been under way at once: it may have made the one that is told last before the other, so the balance
    // that it brings may be the older one.
    static inline Event<> BalanceDoubted;

private:
    static inline engine::PerRun<int> moves;
    static inline engine::PerRun<int> balances;
    int m_movesBefore = *moves;
    int m_balancesBefore = *balances;
};

}
