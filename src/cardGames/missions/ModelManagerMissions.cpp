/*
 * Keeps the daily missions apart from the general list of missions, and answers questions about
 * both. SetMission holds the general list to one mission for each type, while SetDailyMissions
 * rebuilds the daily list and flattens its challenges into a second one. The daily queries read
 * only that flattened list, so they reflect the last call of SetDailyMissions. The challenges are
 * shared pointers, so a status changed through a mission is seen here too.
 */
#include "cardGames/models/ModelManager.h"

#include "cardGames/missions/Mission.h"
#include "engine/data/Text.h"

// The parts of ModelManager that concern the missions.
namespace cardGames {

namespace {

bool AreAll(const std::vector<std::shared_ptr<Challenge>>& challenges, ChallengeStatus status)
{
    // True for an empty list, so with no daily challenges both DailyMissionCompleted and
    // DailyMissionAwarded return true.
    return std::ranges::all_of(challenges,
                               [=](const auto& challenge) { return challenge->status == status; });
}

}

std::shared_ptr<Mission> ModelManager::GetMission(MissionTypes missionType) const
{
    for (const auto& mission : missions)
        if (mission->missionType == missionType)
            return mission;
    return nullptr;
}

std::shared_ptr<Mission> ModelManager::GetMission(int32_t missionId) const
{
    for (const auto& mission : missions)
        if (engine::data::ParseNumber<int>(mission->missionId) == missionId)
            return mission;
    return nullptr;
}

void ModelManager::SetMission(std::shared_ptr<Mission> mission)
{
    if (!mission)
        return;
    if (GetMission(mission->missionType))
        SetMission(mission->missionType, mission);
    else
        missions.push_back(std::move(mission));
}

void ModelManager::SetMission(MissionTypes missionType, std::shared_ptr<Mission> mission)
{
    // Swaps the pointer in place, so the mission keeps its position in the list. A null mission,
    // or a type that is not in the list yet, changes nothing; the overload above is the one that
    // appends.
    if (mission && GetMission(missionType))
        std::ranges::replace(missions, GetMission(missionType), mission);
}

void ModelManager::SetDailyMissions(const std::vector<std::shared_ptr<Mission>>& missions)
{
    // The parameter hides the member of the same name, so the general list stays untouched. Both
    // daily lists are emptied together, or old challenges would outlive their missions.
    dailyMissions.clear();
    dailyMissionChallenges.clear();
    for (const auto& mission : missions) {
        if (mission->missionType != MissionTypes::Standard)
            continue;
        dailyMissions.push_back(mission);
        dailyMissionChallenges.insert(dailyMissionChallenges.end(), mission->challenges.begin(),
                                      mission->challenges.end());
    }
}

std::vector<std::shared_ptr<Challenge>>
ModelManager::DailyMissionChallengesThatAre(ChallengeStatus status) const
{
    std::vector<std::shared_ptr<Challenge>> found;
    std::ranges::copy_if(dailyMissionChallenges, std::back_inserter(found),
                         [=](const auto& challenge) { return challenge->status == status; });
    return found;
}

bool ModelManager::DailyMissionCompleted() const
{
    // The status must match exactly: with two challenges Completed and one Awarded, this and
    // DailyMissionAwarded are both false.
    return AreAll(dailyMissionChallenges, ChallengeStatus::Completed);
}

bool ModelManager::DailyMissionAwarded() const
{
    return AreAll(dailyMissionChallenges, ChallengeStatus::Awarded);
}

bool ModelManager::MissionsHavePassProgress() const
{
    return std::ranges::any_of(dailyMissionChallenges, [](const auto& challenge) {
        return challenge->goodsList && !challenge->goodsList->crowns.empty();
    });
}

}
