#pragma once

#include "cardGames/comm/CardGamesCommands.h"
#include "cardGames/missions/Mission.h"

namespace cardGames {

// The missions' commands for the main backend. The caller shows and credits the goods of a claim.
class MissionCommands : CardGamesCommands {
public:
    static Query<Missions> GetChallengesMission(bool swap);

    static Query<Claim> ClaimSingleChallenge(const Text& missionId, const Text& challengeIndex);
    static Query<Claim> ClaimMissionReward(int missionId);

    // For testers.
    static Request SetMission(int userId, int missionId, int challengeIndex, int progress)
    {
        return Plain("cheatMission",
                     {{"uId", userId}, {"mId", missionId}, {"oId", challengeIndex}, {"cPs", progress}});
    }
};

}
