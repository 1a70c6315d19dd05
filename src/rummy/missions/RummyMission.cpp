/*
 * Builds the player's own copy of a mission by joining its fixed data with stored progress. The
 * challenges are copied as RummyChallenge objects, so writing progress to them leaves those of the
 * source mission unchanged.
 */
#include "rummy/missions/RummyMission.h"

namespace rummy {

RummyChallenge::RummyChallenge(const Challenge& challenge, ChallengeType type, FilterPointer filter)
    : Challenge(challenge), chType(type), rummyTableFilterData(std::move(filter))
{
}

void RummyChallenge::CopyStaticData(const Challenge& orgChallenge)
{
    Challenge::CopyStaticData(orgChallenge);
    // The cast to a reference throws std::bad_cast if the other challenge is not a RummyChallenge.
    const auto& other = dynamic_cast<const RummyChallenge&>(orgChallenge);
    chType = other.chType;
    rummyTableFilterData = other.rummyTableFilterData;
}

bool RummyChallenge::AsksForPurchases() const
{
    // The range relies on the purchase types standing together in the enum, and a type inserted
    // between these two would count as well.
    return chType >= ChallengeType::Purchase1Time && chType <= ChallengeType::Purchase6Times;
}

RummyMission::RummyMission(const Mission& mission, const AdHocMissionProgress& progress)
    : Mission(mission.endDate)
{
    missionId = mission.missionId;
    missionType = mission.missionType;
    goodsList = mission.goodsList;
    SetStatus(progress.missionStatus);
    SetActiveChallengeIndex(progress.activeChallengeIndex);

    // The stored progress may belong to an older version of the mission.
    const std::size_t known = std::min(progress.challengeProgress.size(), progress.challengeStatus.size());
    // The size of the new list serves as the index. With five progress values and four statuses
    // known is 4, so a fifth challenge keeps the values copied from the source mission.
    for (const auto& challenge : mission.challenges) {
        auto copy = std::make_shared<RummyChallenge>(dynamic_cast<const RummyChallenge&>(*challenge));
        if (const std::size_t index = challenges.size(); index < known) {
            copy->progress = progress.challengeProgress[index];
            copy->status = progress.challengeStatus[index];
        }
        challenges.push_back(std::move(copy));
    }
}

}
