/*
 * Lets the popup manager open the apps popup by its type.
 */
#include "rummy/popups/RummyPopupManager.h"
#include "rummy/social/RummyAppsPopup.h"

namespace rummy {

void RummyPopupManager::ShowRummyAppsPopup()
{
    Show<RummyAppsPopup>(AddMode::ShowAndKeep);
}

}
