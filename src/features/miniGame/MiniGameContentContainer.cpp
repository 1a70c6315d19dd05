/*
 * Registers the container with its two view templates as its fields.
 */
#include "features/miniGame/MiniGameContentContainer.h"

namespace features::miniGame {

REGISTER_COMPONENT(MiniGameContentContainer, m_miniGameView, m_miniGameInfoView)

}
