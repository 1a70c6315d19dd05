/*
 * Registers the tests' model hub as a component with the engine.
 */
#include "support/TestModels.h"

#include "engine/scene/Members.h"

namespace testModels {

REGISTER_COMPONENT(Models)

}
