/*
 * Registers the abstract header component, which describes no members itself.
 */
#include "cardGames/views/LobbyTopPanelBase.h"

#include "engine/scene/Members.h"

namespace cardGames::views {

REGISTER_COMPONENT(LobbyTopPanelBase)

void LobbyTopPanelBase::Describe(engine::Members<LobbyTopPanelBase>&) {}

}
