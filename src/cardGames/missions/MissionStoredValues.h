#pragma once

#include "cardGames/services/CardGamesStateController.h"
#include "cardGames/services/ServerPlayerStateController.h"

namespace cardGames {

// What is stored for the player about the missions.
struct MissionStoredValues {
    // What the player has last seen of an ad-hoc mission.
    static std::string GetAdHocMissionProgress(const std::string& missionId)
    {
        return StateController::Instance()->TextOfPlayer("MissionProgress_" + missionId);
    }
    static void SetAdHocMissionProgress(const std::string& missionId, const std::string& progress)
    {
        StateController::Instance()->SetOfPlayer("MissionProgress_" + missionId, progress);
    }

    // What the player has last seen of a daily challenge.
    static int GetShownProgress(const std::string& missionId, int order)
    {
        return StateController::Instance()->IntOfPlayer(Format("MissionProgress_{0}_{1}", missionId, order));
    }
    static void SetShownProgress(const std::string& missionId, int order, int progress)
    {
        StateController::Instance()->SetOfPlayer(Format("MissionProgress_{0}_{1}", missionId, order),
                                                 progress);
    }

    // Whether the popup explains itself, which follows the introduction in the lobby.
    static bool IsDailyMissionGuideDue()
    {
        const int shown = ServerPlayerStateController::Instance()->GetInt("DailyMission_FTUE_Shown", -1);
        return shown == 0 || shown == 1;
    }
    static void SetDailyMissionGuideShown()
    {
        CardGamesStateController::SetOnServer("DailyMission_FTUE_Shown", 2);
    }

    // Whether the popup still has to announce the super challenge: 0 if so. It is stored on the server.
    static bool IsSuperMissionUnseen()
    {
        return ServerPlayerStateController::Instance()->GetInt("SUPER_MISSION_UNLOCKED", -1) == 0;
    }
    static void ResetSuperMissionSeen()
    {
        CardGamesStateController::SetOnServer("SUPER_MISSION_UNLOCKED", 0);
    }
    static void SetSuperMissionSeen() { CardGamesStateController::SetOnServer("SUPER_MISSION_UNLOCKED", 1); }
};

}
