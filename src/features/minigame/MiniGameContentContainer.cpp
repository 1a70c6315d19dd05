/*
 * Registers the container component together with its two view fields.
 */
#include "features/minigame/MiniGameContentContainer.h"

namespace features::minigame {

REGISTER_COMPONENT(MiniGameContentContainer, m_miniGameView, m_miniGameInfoView)

}
