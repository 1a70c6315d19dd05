/*
 * Opens the contests' popups by name through the shared popup manager. The two IMS popups also
 * receive the zone and the player. The win and unlock popups fix their own mode, while the others
 * take it from the caller.
 */
#include "cardGames/popups/CardGamesPopupManager.h"

namespace cardGames {

void CardGamesPopupManager::ShowIMSBestPrizeContestPopup(Mode mode, const Zone& zone, Closed closed)
{
    Show("IMSBestPrizeContestPopup", mode, closed, zone, Player());
}

void CardGamesPopupManager::ShowIMSLeaderBoardContestPopup(Mode mode, const Zone& zone, Closed closed)
{
    Show("IMSContestLeaderBoardPopup", mode, closed, zone, Player());
}

void CardGamesPopupManager::ShowContestsPopup(Mode mode, Closed closed, bool openInfoPage)
{
    ShowLarge("ContestsPopup", mode, closed, openInfoPage);
}

void CardGamesPopupManager::ShowContestsWinPopup()
{
    ShowLarge("ContestWinPopup", AddMode::DontShowIfPopupShown);
}

void CardGamesPopupManager::ShowContestsUnlockPopup()
{
    ShowLarge("ContestsUnlockPopup", AddMode::ShowAndRemove);
}

}
