/*
 * Registers the component, which describes no members of its own.
 */
#include "cardGames/views/ChallengeEndGameView.h"

#include "engine/scene/Members.h"

namespace cardGames::views {

REGISTER_COMPONENT(ChallengeEndGameView)

void ChallengeEndGameView::Describe(engine::Members<ChallengeEndGameView>&) {}

}
