/*
 * Registers two popups that publish no members and finds the close button of one of them.
 */
#include "common/views/popups/SimplePopups.h"

#include "common/utils/FindDeepChild.h"
#include "engine/scene/Members.h"

namespace common::views::popups {

REGISTER_COMPONENT(SimplePopup)
REGISTER_COMPONENT(MaintenancePopup)

void SimplePopup::Describe(engine::Members<SimplePopup>&) {}
void MaintenancePopup::Describe(engine::Members<MaintenancePopup>&) {}

engine::Ref<engine::SceneObject> SimplePopup::GetCloseButton() const
{
    // Searched for by name at each call, so renaming the object breaks the lookup.
    return FindDeepChild(Object(), "CloseButton");
}

}
