#pragma once

#include "engine/core/Event.h"
#include "engine/core/Instance.h"
#include "engine/scene/Component.h"

namespace common::controllers {

// The connection to the game server, as the views see it.
class GameServerManager : public engine::Component, public engine::SingleInstance<GameServerManager> {
    COMPONENT(GameServerManager)

public:
    engine::Event<> Socket_Reconnected_Event;
    bool m_connected = false;
};

}
