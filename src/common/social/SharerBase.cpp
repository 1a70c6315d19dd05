/*
 * Registers the base of share buttons, with no fields to set.
 */
#include "common/social/SharerBase.h"

#include "engine/scene/Members.h"

namespace common {

REGISTER_COMPONENT(SharerBase)

}
