/*
 * Registers SortingGroup as a component; it has no members to list.
 */
#include "engine/ui/SortingGroup.h"

#include "engine/scene/Members.h"

namespace engine::ui {

REGISTER_COMPONENT(SortingGroup)

}
