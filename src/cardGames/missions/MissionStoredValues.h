#pragma once

#include "cardGames/services/CardGamesStateController.h"

namespace cardGames {

// What is stored for the player about the missions.
struct MissionStoredValues {
    static std::string GetLastSeendMissionId()
    {
        return StateController::Instance()->TextOfPlayer("_mission_id");
    }
    static void SetLastSeenMissionId(const std::string& id)
    {
        StateController::Instance()->SetOfPlayer("_mission_id", id);
    }
    // Of a mission that an offer started. It is stored for the device, not for the player.
    static std::string GetAdHocMissionProgress(const std::string& missionId)
    {
        return engine::data::Preferences::Instance().Text("MissionProgress_" + missionId);
    }
    static void SetAdHocMissionProgress(const std::string& missionId, const std::string& progress)
    {
        engine::data::Preferences::Instance().Set("MissionProgress_" + missionId, progress);
    }

    // Whether their unlock overlay is due, which is stored on the server.
    static bool GetShouldShowMissionUnlockedOverlay()
    {
        return CardGamesStateController::IsDue("ShouldShowMissionUnlockOverlay");
    }
    static void SetShouldShowMissionUnlockOverlay(bool due)
    {
        CardGamesStateController::SetOnServer("ShouldShowMissionUnlockOverlay", int(due));
    }
};

}
