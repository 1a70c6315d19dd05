/*
 * Registers the toast manager as a component, with no members listed.
 */
#include "rummy/popups/RummyToastManager.h"

#include "engine/scene/Members.h"

namespace rummy {

REGISTER_COMPONENT(RummyToastManager)

}
