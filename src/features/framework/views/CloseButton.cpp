/*
 * Registers the CloseButton component, which has no members to bind.
 */
#include "features/framework/views/CloseButton.h"

namespace features::framework {

REGISTER_COMPONENT(CloseButton)

}
