#pragma once

#include "engine/scene/PerRun.h"

namespace foundation {

// The sign-in during which something has begun, such as a request. Each login begins another one, also of the
// same player, and tells what that player owns by then.
class SignIn {
public:
    static void Begin(int player);
    static int PresentNumber() { return *presentNumber; }

    bool IsPresent() const { return m_number == *presentNumber; }
    // Whatever has begun before the first sign-in belongs to nobody, and so to everybody.
    bool IsOfPresentPlayer() const { return m_player == 0 || m_player == *presentPlayer; }

private:
    static inline engine::PerRun<int> presentNumber;
    static inline engine::PerRun<int> presentPlayer; // 0 before the first sign-in

    int m_number = *presentNumber;
    int m_player = *presentPlayer;
};

}
