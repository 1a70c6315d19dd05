#pragma once

#include "engine/scene/Instance.h"

namespace rummy {

// What the popups about a lost session ask of the code that restores it.
class SessionKeeper : public SingleInstance<SessionKeeper, engine::InstancePolicy::FirstStays> {
public:
    // Signs in again from the lobby. The login leads back to a running match, if there is one.
    virtual void LeaveForNewLogin() = 0;

    bool loggedIn = false; // the session with the game server was established again
};

}
