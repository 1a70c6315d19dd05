/*
 * Stores the page's title before it raises the event, so the state is already up to date when
 * listeners run.
 */
#include "rummy/lobby/TabsSyncController.h"

#include "engine/scene/Members.h"
#include "rummy/services/RummyStateController.h"

namespace rummy {

REGISTER_COMPONENT(TabsSyncController)

void TabsSyncController::AttemptToSyncAllTabs(const std::string& pageTitle)
{
    RummyStateController::Instance()->SetLastTabTitle(pageTitle);
    OnPageChanged.Raise(pageTitle);
}

}
