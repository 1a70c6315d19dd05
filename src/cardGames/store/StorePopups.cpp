#include "cardGames/models/ModelManager.h"
#include "cardGames/popups/CardGamesPopupManager.h"
#include "cardGames/services/MiniGameHost.h"
#include "cardGames/store/IMSCashierPopup.h"
#include "cardGames/store/InsufficientFundsPopup.h"
#include "cardGames/store/ItemPurchaseConfirmationPopup.h"
#include "cardGames/store/PurchaseFailedPopup.h"
#include "common/popups/SimplePopups.h"
#include "common/store/Cashier.h"

namespace cardGames {

void CardGamesPopupManager::ShowinsufficientFundsPopup(int64_t missing, Mode mode, Closed closed,
                                                       Action cancelled)
{
    Show<InsufficientFundsPopup>(mode, closed, missing, cancelled);
}

void CardGamesPopupManager::ShowPurchaseFailedPopup(std::optional<PurchaseFailReason> reason,
                                                    bool thirdAttempt, Closed closed)
{
    Show<PurchaseFailedPopup>(AddMode::ShowAndKeep, closed, reason, thirdAttempt);
}

void CardGamesPopupManager::ShowFreeCoinsPopup(Mode mode, Closed closed)
{
    ShowView<SimplePopup>("FreeCoinsPopup", mode, closed);
}

void CardGamesPopupManager::ShowItemConfirmationPopup(Mode mode, bool autoAccept, Action accept,
                                                      Closed closed)
{
    Show<ItemPurchaseConfirmationPopup>(mode, closed, autoAccept, accept);
}

void CardGamesPopupManager::ShowCashierIMSPopup(Mode mode, bool openGemStore, bool openGemStoreFromMiniGame,
                                                OpenType openType)
{
    Show<IMSCashierPopup>(mode, {}, ModelManager::Instance()->m_cashier, openGemStore,
                          openGemStoreFromMiniGame, openType);
}

void CardGamesPopupManager::ShowGemStore()
{
    const auto miniGame = MiniGameHost::Instance();
    const bool isInMiniGame = miniGame && miniGame->IsOpen();
    if (isInMiniGame)
        miniGame->ReopenAfterPopups();
    ShowCashierIMSPopup(AddMode::ShowAndRemove, true, isInMiniGame, OpenType::OTHER);
}

}
