/*
 * Puts the unlock news into the popup queue with its sound, and opens the offer and info popups
 * through ShowLarge.
 */
#include "cardGames/popups/CardGamesPopupManager.h"
#include "cardGames/services/CardGamesSoundsController.h"

namespace cardGames {

void CardGamesPopupManager::ShowPiggyUnlockedPopup(Mode mode, Closed closed)
{
    AddPopupToQueue("PiggyUnlockedPopup", mode, closed, true, [](const Ref<SceneObject>&) {
        // With no sounds controller the popup still appears, just silently.
        if (const auto sounds = CardGamesSoundsController::Instance())
            sounds->TableUnlocked();
    });
}

void CardGamesPopupManager::ShowPiggyOfferPopup(Closed closed)
{
    ShowLarge("PiggyOfferPopup", AddMode::ShowAndRemove, closed);
}

void CardGamesPopupManager::ShowPiggyInfoPopup()
{
    ShowLarge("PiggyInfoPopup", AddMode::ShowAndKeep);
}

}
