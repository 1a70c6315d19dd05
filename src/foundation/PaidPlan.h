#pragma once

#include "engine/scene/Task.h"
#include "foundation/GrowingPause.h"
#include "foundation/SignIn.h"

#include <functional>
#include <optional>

namespace foundation {

// Remembers which plan the player has paid for, such as a season's pass. The server may show it as bought
// only later, and until then nothing may sell it again.
class PaidPlan : public Owner {
public:
    void Set(int plan) { m_payment = {plan, {}}; }
    void Clear() { m_payment.reset(); } // The server shows it.
    bool Is(int plan) const
    {
        return m_payment && m_payment->plan == plan && m_payment->signIn.IsOfPresentPlayer();
    }

    // Asks the server at growing intervals while the plan is on its way. The question needs an owner, or it
    // ends with the scene.
    Task<> AwaitArrival(std::function<bool()> isOnItsWay, std::function<Task<bool>()> ask)
    {
        for (GrowingPause pause(2, 600); isOnItsWay();) {
            co_await engine::RealSeconds(pause.Next());
            co_await ask();
        }
    }

private:
    struct Payment {
        int plan;
        SignIn signIn;
    };
    std::optional<Payment> m_payment;
};

}
