/*
 * Registers the abstract lobby header as a component, with no fields listed.
 */
#include "cardGames/lobby/LobbyTopPanelBase.h"

#include "engine/scene/Members.h"

namespace cardGames {

REGISTER_COMPONENT(LobbyTopPanelBase)

}
