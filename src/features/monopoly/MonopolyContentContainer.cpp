/*
 * Registers the container component together with its two popup templates.
 */
#include "features/monopoly/MonopolyContentContainer.h"

namespace features::monopoly {

REGISTER_COMPONENT(MonopolyContentContainer, m_monopolyPopupBase, m_monopolyInfoBasePopup)

}
