/*
 * Stores the page title as the last tab before it raises OnPageChanged, so listeners that read the
 * stored tab find the new one.
 */
#include "rummy/controllers/TabsSyncController.h"

#include "engine/scene/Members.h"
#include "rummy/controllers/RummyStateController.h"

namespace rummy::controllers {

REGISTER_COMPONENT(TabsSyncController)

void TabsSyncController::Describe(engine::Members<TabsSyncController>&) {}

void TabsSyncController::AttemptToSyncAllTabs(const std::string& pageTitle)
{
    RummyStateController::Instance()->SetLastTabTitle(pageTitle);
    OnPageChanged.Raise(pageTitle);
}

}
