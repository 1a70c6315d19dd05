/*
 * Builds the queries for contests, each pairing a named request and its short keys with the
 * function that reads the JSON reply. ContestModelParser does most of the reading, so the queries
 * hold no state of their own. Reading the reply with the awards also sends tracking events, which
 * the other queries do not.
 */
#include "cardGames/contests/ContestCommands.h"

#include "cardGames/contests/ContestModelParser.h"
#include "common/platform/analytics/TrackingManager.h"

namespace cardGames {

Query<std::vector<std::shared_ptr<Contest>>> ContestCommands::GetContests(bool ongoing, bool future,
                                                                          bool completed)
{
    return {Plain("getContests", {{"fUe", int(future)}, {"oGg", int(ongoing)}, {"cOd", int(completed)}})
                .ThatFailsQuietly(),
            [](const Json& reply) { return ContestModelParser::ParseContests(reply["cOts"]); }};
}

Query<ContestCommands::Paytable> ContestCommands::GetContestsPaytable(int paytableId)
{
    // The request takes a list of ids. It is given just one here, so the first element of the
    // reply is the paytable asked for.
    return {Plain("getContestsPayTable", {{"pOTs", std::vector{paytableId}}}).ThatFailsQuietly(),
            [](const Json& reply) {
                const Json& paytable = reply["pOTs"][0];
                return Paytable{ContestModelParser::ParsePaytable(paytable), paytable};
            }};
}

Query<ContestCommands::Leaderboard> ContestCommands::GetContestsLeaderboard(int contestId)
{
    // The id is taken from the reply and not from the argument, so the result names the contest
    // that was really answered.
    return {Plain("getContestsLeaderBoard", {{"ctId", contestId}}), [](const Json& reply) {
                return Leaderboard{reply["ctId"].Int(),
                                   ContestModelParser::ParseContestPlayers(reply["pLs"])};
            }};
}

Query<std::vector<ClaimContestData>> ContestCommands::GetContestAwards()
{
    return {Plain("getContestsAwards").ThatFailsQuietly(), [](const Json& reply) {
                const auto awards = ContestModelParser::ParseAwards(reply["cAd"]);
                // Without a tracking manager the awards are still read and returned, just without
                // events.
                const auto tracking = TrackingManager::Instance();
                for (const ClaimContestData& award : awards) {
                    // The two events are independent: rank 1 with 500 coins sends both, rank 4
                    // with 200 coins sends the second alone.
                    if (tracking && award.contestRank == 1)
                        tracking->AppsFlyerTrackOneTimeEvent("ContestWinner");
                    if (tracking && award.contestCoinsPrize > 0)
                        tracking->AppsFlyerTrackOneTimeEvent("ContestInTheMoney");
                }
                return awards;
            }};
}

Query<std::vector<ContestDynamicData>>
ContestCommands::GetContestsDynamicData(const std::vector<int>& contestIds)
{
    // The three keys set to 1 are the ones that ParseDynamicDataList reads for each contest, so a
    // value added there needs its key here.
    return {Plain("getContestsDynamicData", {{"ctIds", contestIds}, {"pPl", 1}, {"rak", 1}, {"tPs", 1}})
                .ThatFailsQuietly(),
            ContestModelParser::ParseDynamicDataList};
}

Query<CardGamesCommands::Claim> ContestCommands::ClaimContestReward(int contestId)
{
    return {Signed("claimContestPrize", {{"ctId", contestId}}), ReadClaim};
}

}
