/*
 * Registers the abstract scene loader as a component without described members.
 */
#include "common/controllers/BaseAsyncSceneLoader.h"

#include "engine/scene/Members.h"

namespace common::controllers {

REGISTER_COMPONENT(BaseAsyncSceneLoader)

void BaseAsyncSceneLoader::Describe(engine::Members<BaseAsyncSceneLoader>&) {}

}
