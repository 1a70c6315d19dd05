#pragma once

#include "foundation/SignIn.h"

#include <optional>

namespace foundation {

// Remembers which plan the player has paid for, such as a season's pass. The server may show it as bought
// only later. Until then nothing may sell it again, and its owner asks the server at growing intervals.
class PaidPlan {
public:
    void Set(int plan) { m_payment = {plan, {}}; }
    bool Is(int plan) const
    {
        return m_payment && m_payment->plan == plan && m_payment->signIn.IsOfPresentPlayer();
    }

private:
    struct Payment {
        int plan;
        SignIn signIn;
    };
    std::optional<Payment> m_payment;
};

}
