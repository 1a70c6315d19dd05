/*
 * Opens the event's two popups: the main one is queued by its name, the info popup is shown by its
 * type with its close callback and two page pictures.
 */
#include "cardGames/popups/CardGamesPopupManager.h"
#include "cardGames/topicals/TopicalInfoPopup.h"

namespace cardGames {

void CardGamesPopupManager::ShowTopicalPopup(Mode mode)
{
    AddPopupToQueue("RummyTopicalsPopupV2", mode, {}, true);
}

void CardGamesPopupManager::ShowTopicalInfoPopup(Mode mode, Closed closed, const SpritePointer& page1,
                                                 const SpritePointer& page2)
{
    Show<TopicalInfoPopup>(mode, closed, page1, page2);
}

}
