/*
 * Listeners must set the flag before Raise returns, or the world quits.
 */
#include "engine/scene/Closing.h"

#include "engine/scene/World.h"

namespace engine {

void Closing::Request()
{
    bool isHeld = false;
    Requested.Raise(isHeld);
    if (!isHeld)
        World::Current().Quit();
}

}
