#include "cardGames/missions/MissionModel.h"

#include "engine/data/Text.h"

namespace cardGames {

namespace {

bool AreAll(const std::vector<std::shared_ptr<Challenge>>& challenges, ChallengeStatus status)
{
    return std::ranges::all_of(challenges,
                               [=](const auto& challenge) { return challenge->status == status; });
}

}

std::shared_ptr<Mission> MissionModel::GetMission(MissionTypes missionType) const
{
    for (const auto& mission : missions)
        if (mission->missionType == missionType)
            return mission;
    return nullptr;
}

std::shared_ptr<Mission> MissionModel::GetMission(int32_t missionId) const
{
    for (const auto& mission : missions)
        if (engine::data::ParseNumber<int>(mission->missionId) == missionId)
            return mission;
    return nullptr;
}

void MissionModel::SetMission(std::shared_ptr<Mission> mission)
{
    if (const auto former = GetMission(mission->missionType))
        std::ranges::replace(missions, former, mission);
    else
        missions.push_back(std::move(mission));
}

void MissionModel::Update(const std::vector<std::shared_ptr<Mission>>& received)
{
    for (const auto& mission : received)
        SetMission(mission);
    if (std::ranges::all_of(received,
                            [](const auto& each) { return Mission::IsAdHocMission(each->missionType); }))
        return;
    dailyMissions.clear();
    dailyMissionChallenges.clear();
    for (const auto& mission : received) {
        if (mission->missionType != MissionTypes::Standard)
            continue;
        dailyMissions.push_back(mission);
        dailyMissionChallenges.insert(dailyMissionChallenges.end(), mission->challenges.begin(),
                                      mission->challenges.end());
    }
}

std::vector<std::shared_ptr<Challenge>>
MissionModel::DailyMissionChallengesThatAre(ChallengeStatus status) const
{
    std::vector<std::shared_ptr<Challenge>> found;
    std::ranges::copy_if(dailyMissionChallenges, std::back_inserter(found),
                         [=](const auto& challenge) { return challenge->status == status; });
    return found;
}

bool MissionModel::DailyMissionCompleted() const
{
    return AreAll(dailyMissionChallenges, ChallengeStatus::Completed);
}

bool MissionModel::DailyMissionAwarded() const
{
    return AreAll(dailyMissionChallenges, ChallengeStatus::Awarded);
}

bool MissionModel::MissionsHavePassProgress() const
{
    return std::ranges::any_of(dailyMissionChallenges, [](const auto& challenge) {
        return challenge->goodsList && !challenge->goodsList->crowns.empty();
    });
}

}
