/*
 * Registers the scene loader component; the loading itself is left to derived classes.
 */
#include "common/startup/BaseAsyncSceneLoader.h"

#include "engine/scene/Members.h"

namespace common {

REGISTER_COMPONENT(BaseAsyncSceneLoader)

}
