/*
 * Decides which mission popup the player gets, and passes it the values it needs. The two entry
 * points for opening missions first check the state in ModelManager or the player's level, while
 * the two for collecting a prize show their popup unconditionally.
 */
#include "cardGames/missions/Mission.h"
#include "cardGames/models/ModelManager.h"
#include "cardGames/popups/CardGamesPopupManager.h"
#include "common/services/LocalDataController.h"

namespace cardGames {

void CardGamesPopupManager::ShowIMSChallengePopup(Mode mode, const Zone& zone, Closed closed)
{
    const auto mission = ModelManager::Instance()->GetMission(MissionTypes::Standard);
    // Without a standard mission, or with one that has no active challenge, nothing is shown and
    // closed goes unused.
    if (mission && mission->GetActiveChallenge())
        Show("IMSChallengesPopup", mode, closed, zone);
}

void CardGamesPopupManager::ShowDailyMissionsPopup(Mode mode)
{
    // The level is tested before the missions, so a low-level player sees the lock message even
    // when no mission exists. With the default of 6, level 5 is locked and level 6 passes.
    const int level = LocalDataController::Instance()->GetSettingAsInt("MinDailyMissionsLevel", 6);
    if (Player()->GetLevel() < level)
        ShowMessagePopup(
            Format("CONTENT LOCKED\nThis feature will unlock as soon as you reach Level {0}!", level),
            AddMode::ShowAndRemove);
    else if (!ModelManager::Instance()->DailyMissionExist())
        ShowMessagePopup("Stay tuned!\nNew missions coming soon!", AddMode::ShowAndRemove);
    else
        ShowLarge("DailyMissionPopup", mode);
}

void CardGamesPopupManager::ShowMissionsCollectPopup(MissionTypes type, int missionId, int challengeOrder,
                                                     int numChallenges, const Goods& goods, Closed closed)
{
    Show("AdHocMissionClaimPopup", AddMode::DontShowIfPopupShown, closed, missionId, challengeOrder,
         numChallenges, goods, type);
}

void CardGamesPopupManager::ShowDailyMissionsCollectPopup(MissionTypes type, int missionId,
                                                          int challengeOrder, int numChallenges,
                                                          const Goods& goods, Closed closed)
{
    // Same popup and same argument order as ShowMissionsCollectPopup; only the add mode differs,
    // so a change to the popup's arguments must be made in both.
    Show("AdHocMissionClaimPopup", AddMode::ShowAndKeep, closed, missionId, challengeOrder, numChallenges,
         goods, type);
}

}
