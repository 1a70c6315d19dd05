/*
 * Registers the holder of the connection state, without described members.
 */
#include "common/controllers/GameServerManager.h"

#include "engine/scene/Members.h"

namespace common::controllers {

REGISTER_COMPONENT(GameServerManager)

void GameServerManager::Describe(engine::Members<GameServerManager>&) {}

}
