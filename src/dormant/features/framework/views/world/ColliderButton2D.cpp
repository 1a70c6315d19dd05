/*
 * Registers the clickable component together with its OnClick event.
 */
#include "dormant/features/framework/views/world/ColliderButton2D.h"

namespace features::framework {

REGISTER_COMPONENT(ColliderButton2D, OnClick)

}
