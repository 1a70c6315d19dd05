#pragma once

#include "cardGames/missions/Mission.h"

namespace cardGames {

// The player's missions, one of each type.
class MissionModel {
public:
    std::shared_ptr<Mission> GetMission(MissionTypes missionType) const;
    std::shared_ptr<Mission> GetMission(int32_t missionId) const;
    // Replaces the mission of its type; without one it is added.
    void SetMission(std::shared_ptr<Mission> mission);
    // Takes what a reply has brought. The daily missions stay if it has none.
    void Update(const std::vector<std::shared_ptr<Mission>>& received);

    bool DailyMissionExist() const { return !dailyMissions.empty(); }
    bool DailyMissionCompleted() const; // all of its challenges
    bool DailyMissionAwarded() const;
    std::vector<std::shared_ptr<Challenge>> DailyMissionChallengesThatAre(ChallengeStatus status) const;
    bool MissionsHavePassProgress() const; // some daily challenge brings crowns

    std::vector<std::shared_ptr<Mission>> missions;
    std::vector<std::shared_ptr<Mission>> dailyMissions;
    std::vector<std::shared_ptr<Challenge>> dailyMissionChallenges; // of all daily missions, in order
};

}
