#include "rummy/missions/RummyMission.h"

namespace rummy {

RummyChallenge::RummyChallenge(const Challenge& challenge, ChallengeType type, FilterPointer filter)
    : Challenge(challenge), m_ch_type(type), m_rummyTableFilterData(std::move(filter))
{
}

void RummyChallenge::CopyStaticData(const Challenge& org_challenge)
{
    Challenge::CopyStaticData(org_challenge);
    const auto& other = dynamic_cast<const RummyChallenge&>(org_challenge);
    m_ch_type = other.m_ch_type;
    m_rummyTableFilterData = other.m_rummyTableFilterData;
}

bool RummyChallenge::AsksForPurchases() const
{
    return m_ch_type >= ChallengeType::Purchase_1_Time && m_ch_type <= ChallengeType::Purchase_6_Times;
}

RummyMission::RummyMission(const Mission& mission, const AdHocMissionProgress& progress)
    : Mission(mission.m_end_date)
{
    m_mission_id = mission.m_mission_id;
    m_missionType = mission.m_missionType;
    goodsList = mission.goodsList;
    SetStatus(progress.MissionStatus);
    SetActive_challenge_index(progress.activeChallengeIndex);

    // The stored progress may belong to an older version of the mission.
    const std::size_t known = std::min(progress.ChallengeProgress.size(), progress.ChallengeStatus.size());
    for (const auto& challenge : mission.m_challenges) {
        auto copy = std::make_shared<RummyChallenge>(dynamic_cast<const RummyChallenge&>(*challenge));
        if (const std::size_t index = m_challenges.size(); index < known) {
            copy->m_progress = progress.ChallengeProgress[index];
            copy->m_status = progress.ChallengeStatus[index];
        }
        m_challenges.push_back(std::move(copy));
    }
}

}
