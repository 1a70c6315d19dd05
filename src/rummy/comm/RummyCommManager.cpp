/*
 * Registers the component; all other behaviour comes from the base class.
 */
#include "rummy/comm/RummyCommManager.h"

#include "engine/scene/Members.h"

namespace rummy {

REGISTER_COMPONENT(RummyCommManager)

}
