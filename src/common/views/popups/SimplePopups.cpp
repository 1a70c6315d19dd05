#include "common/views/popups/SimplePopups.h"

#include "engine/scene/Members.h"

namespace common::views::popups {

REGISTER_COMPONENT(SimplePopup)
REGISTER_COMPONENT(MaintenancePopup)

void SimplePopup::Describe(engine::Members<SimplePopup>&) {}
void MaintenancePopup::Describe(engine::Members<MaintenancePopup>&) {}

}
