/*
 * Builds the missions' backend requests and pairs each with the function that reads its reply:
 * lists of missions go to MissionModelParser, claims to ReadGoods.
 */
#include "cardGames/missions/MissionCommands.h"

#include "cardGames/missions/MissionModelParser.h"

namespace cardGames {

using Claim = CardGamesCommands::Claim;

Query<Missions> MissionCommands::GetChallengesMission(bool swap)
{
    return {swap ? Plain("swapChallenge") : Plain("getChallenges").ThatFailsQuietly(),
            MissionModelParser::ParseMissions};
}

Query<Claim> MissionCommands::ClaimSingleChallenge(const Text& missionId, const Text& challengeIndex)
{
    return {Signed("claimChallengePrize", {{"mId", missionId}, {"oId", challengeIndex}}), ReadGoods};
}

Query<Claim> MissionCommands::ClaimMissionReward(int missionId)
{
    return {Signed("claimMissionPrize", {{"mId", missionId}}), [](const Json& reply) {
                Claim claim = ReadGoods(reply);
                // Marks the first entry alone. A reply without additional coins passes through
                // just as ReadGoods has read it.
                if (auto& coins = claim.bonusAwarded.goodsList->additionalCoins; !coins.empty())
                    coins.front().SetIsValueSet(true);
                return claim;
            }};
}

}
