/*
 * Registers two popups and finds the close button by its object's name in the template.
 */
#include "common/popups/SimplePopups.h"

#include "common/base/FindDeepChild.h"
#include "engine/scene/Members.h"

namespace common {

REGISTER_COMPONENT(SimplePopup)
REGISTER_COMPONENT(MaintenancePopup)

Ref<SceneObject> SimplePopup::GetCloseButton() const
{
    return FindDeepChild(Object(), "CloseButton");
}

}
