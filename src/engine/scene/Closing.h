#pragma once

#include "engine/core/Event.h"

namespace engine {

// The player's wish to close the window, by its cross, by Alt+F4 or through the window manager.
struct Closing {
    // A listener that asks the player first sets `isHeld`. World::Quit closes the window after all. More
    // requests may come meanwhile, such as the second half of a double-click.
    static inline Event<bool& /* isHeld */> Requested;

    static void Request(); // quits unless a listener holds that up
};

}
