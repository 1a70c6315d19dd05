#pragma once

#include "engine/scene/PerRun.h"

namespace foundation {

// The sign-in during which something has begun, such as a request. Each login begins another one, also of the
// same player, and tells what that player owns by then.
class SignIn {
public:
    static void Begin(int player);

    bool IsPresent() const { return m_begun.number == present->number; }
    // Whatever has begun before the first sign-in belongs to nobody, and so to everybody.
    bool IsOfPresentPlayer() const { return m_begun.player == 0 || m_begun.player == present->player; }

private:
    struct Session {
        int number = 0;
        int player = 0;
    };

    static inline engine::PerRun<Session> present;
    Session m_begun = *present;
};

}
