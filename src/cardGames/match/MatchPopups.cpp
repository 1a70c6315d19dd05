/*
 * Implements the popup manager's method for the coins-for-points quit question, passing on the
 * costs and both actions.
 */
#include "cardGames/match/C4PQuitPopup.h"
#include "cardGames/popups/CardGamesPopupManager.h"

namespace cardGames {

void CardGamesPopupManager::ShowC4P_QuitPopup(Mode mode, int64_t buyIn, int64_t penalty, Action stay,
                                              Action quit)
{
    Show<C4PQuitPopup>(mode, {}, buyIn, penalty, stay, quit);
}

}
