#pragma once

#include "cardGames/missions/Mission.h"

namespace cardGames {

// The player's missions, of which several may have the same type.
class MissionModel {
public:
    // Returns the first mission of these types that runs, or else one whose prizes have all been collected,
    // or else one that has ended. Null if there is none.
    std::shared_ptr<Mission> GetMission(std::initializer_list<MissionTypes> types) const;
    std::shared_ptr<Mission> GetMission(MissionTypes type) const
    {
        return GetMission(std::initializer_list{type});
    }
    std::shared_ptr<Mission> GetMission(int32_t missionId) const;
    // Takes what a reply has brought. Missions stay if it has none of their type.
    void Update(const std::vector<std::shared_ptr<Mission>>& received);

    // Those that have ended only count while no other one runs.
    std::vector<std::shared_ptr<Mission>> DailyMissions() const;
    std::vector<std::shared_ptr<Challenge>> DailyMissionChallenges() const; // of all of them, in order
    bool DailyMissionCompleted() const;                                     // all of its challenges
    bool DailyMissionAwarded() const;
    std::vector<std::shared_ptr<Challenge>> DailyMissionChallengesThatAre(ChallengeStatus status) const;
    bool MissionsHavePassProgress() const; // some daily challenge brings crowns

    std::vector<std::shared_ptr<Mission>> missions;
};

}
