/*
 * Registers a component that declares no fields of its own.
 */
#include "engine/motion/KeepTweens.h"

#include "engine/scene/Members.h"

namespace engine::motion {

REGISTER_COMPONENT(KeepTweens)

}
