/*
 * Defines the popup manager's functions that open the match's own popups, handing the caller's
 * mode, loss and two answers on unchanged.
 */
#include "rummy/match/SearchingForPlayerPopup.h"
#include "rummy/match/StarsQuitPopup.h"
#include "rummy/popups/RummyPopupManager.h"

namespace rummy {

void RummyPopupManager::ShowGinSearchingForPlayers()
{
    Show<SearchingForPlayerPopup>(AddMode::ShowAndRemove);
}

void RummyPopupManager::ShowStarsQuitPopup(Mode mode, int64_t totalLoss, Action stay, Action quit)
{
    Show<StarsQuitPopup>(mode, {}, totalLoss, stay, quit);
}

}
