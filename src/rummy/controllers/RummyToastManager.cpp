/*
 * Registers the card table's toast manager as a component, with no members to describe.
 */
#include "rummy/controllers/RummyToastManager.h"

#include "engine/scene/Members.h"

namespace rummy::controllers {

REGISTER_COMPONENT(RummyToastManager)

void RummyToastManager::Describe(engine::Members<RummyToastManager>&) {}

}
