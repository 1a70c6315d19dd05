/*
 * Queues a popup and captures the amount by value, so its setup does not depend on this call's
 * parameter.
 */
#include "cardGames/store/SuccessfulDepositpopup.h"
#include "rummy/popups/RummyPopupManager.h"

namespace rummy {

void RummyPopupManager::ShowSuccessfulDeposit(int64_t coins)
{
    AddPopupToQueue<SuccessfulDepositpopup>(
        "SuccessfulDepositpopup", AddMode::ShowAndRemove, {},
        [coins](SuccessfulDepositpopup& popup) { popup.SetAmount(coins); });
}

}
