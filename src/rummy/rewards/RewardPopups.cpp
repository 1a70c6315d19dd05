/*
 * Opens the daily bonus and redeem code popups for RummyPopupManager, passing the award on to the
 * second.
 */
#include "cardGames/rewards/DailyBonusPopup.h"
#include "rummy/popups/RummyPopupManager.h"
#include "rummy/rewards/RummyRedeemCodePopup.h"

namespace rummy {

void RummyPopupManager::ShowDailyPopup(Mode mode, Closed closed)
{
    Show<DailyBonusPopup>(mode, closed);
}

void RummyPopupManager::ShowRummyRedeemCodeBonusPopup(const Award& award, Mode mode, Closed closed)
{
    Show<RummyRedeemCodeBonusPopup>(mode, closed, award);
}

}
