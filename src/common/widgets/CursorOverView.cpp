/*
 * Registers the marker component with its public flag as a member.
 */
#include "common/widgets/CursorOverView.h"

#include "engine/scene/Members.h"

namespace common {

REGISTER_COMPONENT(CursorOverView, isActiveExternal)

}
