/*
 * Registers the overlay manager as a component, with no members listed.
 */
#include "rummy/popups/RummyOverlaysManager.h"

#include "engine/scene/Members.h"

namespace rummy {

REGISTER_COMPONENT(RummyOverlaysManager)

}
