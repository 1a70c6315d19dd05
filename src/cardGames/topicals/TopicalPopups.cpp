#include "cardGames/popups/CardGamesPopupManager.h"
#include "cardGames/topicals/TopicalInfoPopup.h"

namespace cardGames {

void CardGamesPopupManager::ShowTopicalPopup(Mode mode)
{
    ShowLarge("RummyTopicalsPopupV2", mode);
}

void CardGamesPopupManager::ShowTopicalInfoPopup(Mode mode, Closed closed, const SpritePointer& page1,
                                                 const SpritePointer& page2)
{
    Show<TopicalInfoPopup>(mode, closed, page1, page2);
}

}
