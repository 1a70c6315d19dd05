/*
 * Answers small questions from the data passed in and keeps no state.
 */
#include "dormant/cardGames/missions/MissionTools.h"

namespace cardGames {

int MissionTools::FindChallengeByOrder(const std::vector<ChallengeEndGameData>& challenges, int order)
{
    // Searching from the back makes the last of several equal orders win.
    for (int i = int(challenges.size()) - 1; i >= 0; --i)
        if (challenges[size_t(i)].challengeOrder == order)
            return i;
    return -1;
}

int64_t MissionTools::GetEndGameMissionCoinsReward(const Challenge* advanced)
{
    // A negative prize counts as 0.
    return advanced ? std::max<int64_t>(advanced->prize, 0) : 0;
}

std::optional<MissionTypes> MissionTools::ParseDailyMissionContribution(const Json& contributions)
{
    std::map<MissionTypes, bool> counts; // The last entry of a kind holds.
    for (const Json& contribution : contributions)
        counts[MissionTypes(contribution["mTe"].Int())] = contribution["iCe"].Int() == 1;
    // PWF is asked first, so it wins when both kinds count. A kind without an entry reads as
    // false.
    for (const MissionTypes type : {MissionTypes::PWF, MissionTypes::Standard})
        if (counts[type])
            return type;
    return std::nullopt;
}

}
