/*
 * Builds the requests for two backends and, where the caller needs the answer, pairs a request
 * with a function that turns the JSON reply into a typed result. Plain and Signed start the
 * commands of the main backend, JavaCommand and JavaCommandForMatch those of the second. Nothing
 * is sent here: the caller gets a description of the request, and the paired function runs on the
 * reply later. The short keys are the wire format, so they must match what the backend expects.
 */
#include "dormant/cardGames/comm/OtherCommands.h"

#include "cardGames/comm/JavaCommands.h"
#include "cardGames/contests/ContestModelParser.h"
#include "cardGames/quests/QuestModelParser.h"

namespace cardGames {

// --- the main backend

RequestSignature OtherCommands::UpdateUserIDFA(const Text& deviceId, const Text& idfa, int status)
{
    return Plain("updateExternalTracking", {{"dId", deviceId}, {"aId", idfa}, {"eTSs", status}})
        .ThatMovesNothing()
        .ThatFailsQuietly();
}

Query<OtherCommands::ArenaEntry> OtherCommands::ArenaBuyIn(bool rebuy, int arenaId)
{
    // The same command serves a first entry and a repeated one, told apart by the flag. The
    // fallback of -1 equals the default in ArenaEntry, so an absent balance does not look like a
    // balance of zero.
    return {Plain("buyInArena", {{"aId", arenaId}, {"iRy", rebuy}}),
            [](const Json& reply) { return ArenaEntry{reply["aSId"].Int(), reply["cBe"].Long(-1)}; }};
}

Query<OtherCommands::MiniLeaderboard> OtherCommands::GetContestsMiniLeaderboard(int contestId)
{
    return {Plain("getContestsMiniLeaderBoard", {{"ctId", contestId}, {"rNm", 1}}), [](const Json& reply) {
                // The function captures nothing, so the contest id comes from the reply and not
                // from the argument. Both player lists go through the same parser.
                return MiniLeaderboard{reply["ctId"].Int(),
                                       ContestModelParser::ParseContestPlayers(reply["tOp3"]),
                                       ContestModelParser::ParseContestPlayers(reply["pLs"])};
            }};
}

Query<OtherCommands::ChallengesClaim> OtherCommands::ClaimChallenges(const Text& missionId)
{
    return {Signed("claimChallengesPrizes", {{"mId", missionId}}), [](const Json& reply) {
                // The goods list starts empty and gets one entry for each challenge in the reply,
                // which joins the parsed prize to the challenge's id.
                ChallengesClaim claim{reply["cBe"].Long(-1), {}};
                for (const Json& challenge : reply["cPs"])
                    claim.imsGoodsList.push_back(
                        {ModelParser::ParsePrize(challenge["rGs"]), challenge["oId"].Int()});
                return claim;
            }};
}

// --- the second backend

RequestSignature OtherCommands::GetCollectibleForGame(bool isReconnect, const Text& tableId,
                                                      const Text& matchTransId)
{
    return JavaCommandForMatch("collectibles", isReconnect, tableId, matchTransId);
}

Query<std::vector<QuestBoostAward>> OtherCommands::GetQuestForGame(bool isReconnect, const Text& tableId,
                                                                   const Text& matchTransId,
                                                                   const std::shared_ptr<Quest>& active)
{
    // The quest must not be null, since the parser gets a reference to it. Capturing the shared
    // pointer by value keeps the quest alive until the reply has been parsed, even if the caller
    // lets go of it.
    return {JavaCommandForMatch("quests", isReconnect, tableId, matchTransId),
            [active](const Json& reply) { return QuestModelParser::ParseQuestForGame(reply, *active); }};
}

RequestSignature OtherCommands::GetInGameFeaturesSpadesPostBid(const Text& tableId, const Text& matchTransId)
{
    return JavaCommand("quests", "deliveryPlanPostBid",
                       {ThePlayer(), {"tId", tableId}, {"mTId", matchTransId}})
        .ThatMovesNothing();
}

RequestSignature OtherCommands::GetArenaEndGamePiggyUpdate(int xpDelta)
{
    return JavaCommand("piggy", "endGameArena", {ThePlayer(), {"xDa", xpDelta}}).ThatMovesNothing();
}

RequestSignature OtherCommands::GetArenaEndGamePiggyUpdate(int arenaId, int xpDelta, int stageId, int userId)
{
    // Goes to the same endpoint as the overload above, but names the arena, the stage and the user
    // explicitly instead of adding ThePlayer().
    return JavaCommand("piggy", "endGameArena",
                       {{"aId", arenaId}, {"sId", stageId}, {"uId", userId}, {"xDa", xpDelta}})
        .ThatMovesNothing();
}

RequestSignature OtherCommands::ClaimTopicalProgressBarRewards(int checkpointId)
{
    // Unlike the piggy commands, this one collects prizes and does not carry ThatMovesNothing.
    return JavaCommand("topicalactivity", "collectProgressbarCheckpointPrizes", {{"cOId", checkpointId}});
}

RequestSignature OtherCommands::NewUser()
{
    return JavaCommand("admin/", "newUser", {ThePlayer()});
}

}
