/*
 * Registers the abstract view; derived classes supply Show and HidePanel.
 */
#include "dormant/cardGames/missions/ChallengeEndGameView.h"

#include "engine/scene/Members.h"

namespace cardGames {

REGISTER_COMPONENT(ChallengeEndGameView)

}
