/*
 * Opens the same profile popup for both cases, passing an empty user for the player and the given
 * user for an opponent.
 */
#include "rummy/popups/RummyPopupManager.h"
#include "rummy/profile/RummyPlayerProfilePopup.h"

namespace rummy {

void RummyPopupManager::ShowPlayerProfile(Mode mode, bool editable)
{
    Show<RummyPlayerProfilePopup>(mode, {}, std::shared_ptr<RummyUser>(), editable);
}

void RummyPopupManager::ShowOpponentProfile(const std::shared_ptr<RummyUser>& user)
{
    Show<RummyPlayerProfilePopup>(AddMode::ShowAndRemove, {}, user, true);
}

}
