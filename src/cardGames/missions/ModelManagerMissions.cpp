#include "cardGames/models/ModelManager.h"

#include "cardGames/missions/Mission.h"
#include "engine/data/Text.h"

// The parts of ModelManager that concern the missions.
namespace cardGames {

namespace {

bool AreAll(const std::vector<std::shared_ptr<Challenge>>& challenges, ChallengeStatus status)
{
    return std::ranges::all_of(challenges,
                               [=](const auto& challenge) { return challenge->m_status == status; });
}

}

std::shared_ptr<Mission> ModelManager::GetMission(MissionTypes missionType) const
{
    for (const auto& mission : m_missions)
        if (mission->m_missionType == missionType)
            return mission;
    return nullptr;
}

std::shared_ptr<Mission> ModelManager::GetMission(int32_t missionId) const
{
    for (const auto& mission : m_missions)
        if (engine::data::ParseNumber<int>(mission->m_mission_id) == missionId)
            return mission;
    return nullptr;
}

void ModelManager::SetMission(std::shared_ptr<Mission> mission)
{
    if (!mission)
        return;
    if (GetMission(mission->m_missionType))
        SetMission(mission->m_missionType, mission);
    else
        m_missions.push_back(std::move(mission));
}

void ModelManager::SetMission(MissionTypes missionType, std::shared_ptr<Mission> mission)
{
    if (mission && GetMission(missionType))
        std::ranges::replace(m_missions, GetMission(missionType), mission);
}

void ModelManager::SetDailyMissions(const std::vector<std::shared_ptr<Mission>>& missions)
{
    DailyMissions.clear();
    DailyMissionChallenges.clear();
    for (const auto& mission : missions) {
        if (mission->m_missionType != MissionTypes::Standard)
            continue;
        DailyMissions.push_back(mission);
        DailyMissionChallenges.insert(DailyMissionChallenges.end(), mission->m_challenges.begin(),
                                      mission->m_challenges.end());
    }
}

std::vector<std::shared_ptr<Challenge>>
ModelManager::DailyMissionChallengesThatAre(ChallengeStatus status) const
{
    std::vector<std::shared_ptr<Challenge>> found;
    std::ranges::copy_if(DailyMissionChallenges, std::back_inserter(found),
                         [=](const auto& challenge) { return challenge->m_status == status; });
    return found;
}

bool ModelManager::DailyMissionCompleted() const
{
    return AreAll(DailyMissionChallenges, ChallengeStatus::Completed);
}

bool ModelManager::DailyMissionAwarded() const
{
    return AreAll(DailyMissionChallenges, ChallengeStatus::Awarded);
}

bool ModelManager::MissionsHavePassProgress() const
{
    return std::ranges::any_of(DailyMissionChallenges, [](const auto& challenge) {
        return challenge->m_goodsList && !challenge->m_goodsList->m_crowns.empty();
    });
}

}
