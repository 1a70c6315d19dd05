/*
 * Holds the missions as one flat list and answers questions about it by type, id or challenge
 * status. Update replaces whole types at a time, and the GetMission overload for types picks the
 * best candidate by rank. The daily queries build on each other: DailyMissions selects the
 * missions, DailyMissionChallenges joins their challenges, and the remaining ones test or filter
 * that list.
 */
#include "cardGames/missions/MissionModel.h"

#include "engine/data/Text.h"

namespace cardGames {

namespace {

bool AreAll(const std::vector<std::shared_ptr<Challenge>>& challenges, ChallengeStatus status)
{
    // True for an empty list, so callers have to check first that a daily mission exists, as
    // ShowDailyMissionIconOnTables does.
    return std::ranges::all_of(challenges,
                               [=](const auto& challenge) { return challenge->status == status; });
}

}

std::shared_ptr<Mission> MissionModel::GetMission(std::initializer_list<MissionTypes> types) const
{
    // Pairs compare from the left and false comes before true: a running mission (false, false)
    // beats an awarded one (false, true), and both beat an ended one (true, either).
    const auto rank = [](const Mission& mission) {
        return std::pair(mission.IsExpired(), mission.Status() == MissionStatus::Awarded);
    };
    std::shared_ptr<Mission> best;
    for (const MissionTypes type : types)
        for (const auto& mission : missions)
            if (mission->missionType == type && (!best || rank(*mission) < rank(*best)))
                best = mission;
    return best;
}

std::shared_ptr<Mission> MissionModel::GetMission(int32_t missionId) const
{
    for (const auto& mission : missions)
        if (engine::data::ParseNumber<int>(mission->missionId) == missionId)
            return mission;
    return nullptr;
}

void MissionModel::Update(const std::vector<std::shared_ptr<Mission>>& received)
{
    // Compares types, not ids: one received daily mission removes all former daily ones, while
    // several received together all stay.
    std::erase_if(missions, [&](const auto& former) {
        return std::ranges::count(received, former->missionType, &Mission::missionType) > 0;
    });
    missions.insert(missions.end(), received.begin(), received.end());
}

std::vector<std::shared_ptr<Mission>> MissionModel::DailyMissions() const
{
    const auto first = GetMission(MissionTypes::Standard);
    std::vector<std::shared_ptr<Mission>> daily;
    // If there is no daily mission, first is null, but the type test then fails for every mission
    // and first is not read.
    std::ranges::copy_if(missions, std::back_inserter(daily), [&](const auto& mission) {
        return mission->missionType == MissionTypes::Standard && mission->IsExpired() == first->IsExpired();
    });
    return daily;
}

std::vector<std::shared_ptr<Challenge>> MissionModel::DailyMissionChallenges() const
{
    std::vector<std::shared_ptr<Challenge>> challenges;
    for (const auto& mission : DailyMissions())
        std::ranges::copy(mission->challenges, std::back_inserter(challenges));
    return challenges;
}

std::vector<std::shared_ptr<Challenge>>
MissionModel::DailyMissionChallengesThatAre(ChallengeStatus status) const
{
    auto found = DailyMissionChallenges();
    std::erase_if(found, [=](const auto& challenge) { return challenge->status != status; });
    return found;
}

bool MissionModel::DailyMissionCompleted() const
{
    return AreAll(DailyMissionChallenges(), ChallengeStatus::Completed);
}

bool MissionModel::DailyMissionAwarded() const
{
    return AreAll(DailyMissionChallenges(), ChallengeStatus::Awarded);
}

bool MissionModel::MissionsHavePassProgress() const
{
    return std::ranges::any_of(DailyMissionChallenges(), [](const auto& challenge) {
        return challenge->goodsList && !challenge->goodsList->crowns.empty();
    });
}

}
