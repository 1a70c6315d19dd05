/*
 * Hands the unlocked tables and the caller's closing callback to the overlay, in the mode
 * DontShowIfPopupShown.
 */
#include "rummy/lobby/OverlayTableUnlocked.h"
#include "rummy/popups/RummyPopupManager.h"

namespace rummy {

void RummyPopupManager::ShowTableUnlockedOverlay(
    const std::vector<std::shared_ptr<RummySitAndGoMatch>>& tables, Closed closed)
{
    Show<OverlayTableUnlocked>(AddMode::DontShowIfPopupShown, closed, tables);
}

}
