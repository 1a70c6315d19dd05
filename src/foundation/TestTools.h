#pragma once

#include "engine/core/Event.h"

namespace foundation {

// Says whether the testers' panels, cheats and admin commands may be shown and used. That takes a game that
// was started with --testers and a player whom the server has confirmed as a tester. The server checks each
// request itself.
struct TestTools {
    static bool AreAvailable();
    static inline engine::Event<> Changed; // after each sign-in that changes the answer

    static void SwitchOn(); // for the rest of the run
    static bool AreSwitchedOn();
    static void Confirm(bool isTester); // what the server says of the signed-in player
};

}
