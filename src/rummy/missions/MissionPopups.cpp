/*
 * Implements the popup manager's entry points for missions: the daily board and the two ways of
 * showing a prize.
 */
#include "rummy/missions/AdHocMissionClaimPopup.h"
#include "rummy/missions/DailyMissionPopup.h"
#include "rummy/missions/RummyMissionController.h"
#include "rummy/models/RummyModelManager.h"
#include "rummy/popups/RummyPopupManager.h"

namespace rummy {

void RummyPopupManager::ShowDailyMissionsPopup(Mode mode)
{
    const auto missions = MissionController::Instance();
    // The two messages are alternatives to the board, and the level comes first: a player below it
    // sees the locked text whether or not a mission exists.
    if (!missions->UserOverMissionMinLevel())
        ShowMessagePopup(Format("CONTENT LOCKED\nThis feature will unlock as soon as you reach Level {0}!",
                                missions->MinDailyMissionsLevel),
                         AddMode::ShowAndRemove);
    else if (!ModelManager::Instance()->DailyMissionExist())
        ShowMessagePopup("Stay tuned!\nNew missions coming soon!", AddMode::ShowAndRemove);
    else
        ShowLarge<DailyMissionPopup>(mode);
}

void RummyPopupManager::ShowMissionsCollectPopup(const MissionPrize& prize, Closed closed)
{
    // This prize uses the mode DontShowIfPopupShown, whereas that of a daily challenge below uses
    // ShowAndKeep. The claim popup is the same for both.
    Show<AdHocMissionClaimPopup>(AddMode::DontShowIfPopupShown, std::move(closed), prize);
}

void RummyPopupManager::ShowDailyMissionsCollectPopup(const MissionPrize& prize, Closed closed)
{
    Show<AdHocMissionClaimPopup>(AddMode::ShowAndKeep, std::move(closed), prize);
}

}
