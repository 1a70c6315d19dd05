/*
 * Opens the cashier popup with the cashier that ModelManager holds at that moment, either for any
 * caller's mode or directly at the gem store.
 */
#include "cardGames/models/ModelManager.h"
#include "cardGames/popups/CardGamesPopupManager.h"
#include "cardGames/services/MiniGameHost.h"
#include "cardGames/store/IMSCashierPopup.h"
#include "common/store/Cashier.h"

namespace cardGames {

void CardGamesPopupManager::ShowCashierIMSPopup(Mode mode, bool openGemStore, bool openGemStoreFromMiniGame,
                                                OpenType openType)
{
    Show<IMSCashierPopup>(mode, {}, ModelManager::Instance()->cashier, openGemStore, openGemStoreFromMiniGame,
                          openType);
}

void CardGamesPopupManager::ShowGemStore()
{
    const auto miniGame = MiniGameHost::Instance();
    const bool isInMiniGame = miniGame && miniGame->IsOpen();
    // An open mini game is told to come back after the popups, before the store is shown.
    if (isInMiniGame)
        miniGame->ReopenAfterPopups();
    ShowCashierIMSPopup(AddMode::ShowAndRemove, true, isInMiniGame, OpenType::Other);
}

}
